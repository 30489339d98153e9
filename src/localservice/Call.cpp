#include "localservice/Call.h"

#include "localservice/Wire.h"

namespace localservice {

Account& Call::Caller() {
  const int id = request.Int("userid");
  if (id <= 0) throw Refusal::BadValue();
  return state.Open(id);
}

}  // namespace localservice
