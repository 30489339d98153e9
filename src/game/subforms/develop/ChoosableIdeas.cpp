/*
 * Asks for the held ideas once and falls back on a list of one.
 */
#include "game/subforms/develop/ChoosableIdeas.h"

#include "game/screens/AppData.h"

Array<IdeaData*> ListChoosableIdeas(int ideaType) {
  const AppData& world = *AppData::GetInstance();
  Array<IdeaData*> held = world.GetIdeaList(ideaType, false);
  return held.empty() ? Array<IdeaData*>{world.GetStartIdeas(ideaType)[0]} : held;
}
