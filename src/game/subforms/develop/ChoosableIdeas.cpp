#include "game/subforms/develop/ChoosableIdeas.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/screens/AppData.h"

Array<IdeaData*> ListChoosableIdeas(int ideaType) {
  Array<IdeaData*> held = AppData::GetInstance()->GetIdeaList(ideaType, false);
  if (!held.empty()) return held;
  IdeaData* const startIdea = DataManager::GetInstance()->ideaData_.FindIf(
      [ideaType](const IdeaData* idea) { return idea->type_ == ideaType && idea->Check(IdeaData::FLAG_INIT_FIND); });
  if (!startIdea) throw ArgumentException("no start idea of type " + std::to_string(ideaType));
  return {startIdea};
}
