/*
 * Fills a question from its row; the integer between question and choices is skipped to keep the
 * columns aligned.
 */
#include "game/data/tables/people/HistoryData.h"

#include "game/data/tables/StringArrayStream.h"

void HistoryData::Load(StringArrayStream& columns) {
  columns.Read(id_, question_);
  columns.SkipInt();
  choices_ = columns.GetLines();
  columns.Read(talkList_, firstWord_, endWord_, caption_, profileId_, maxLength_, ageInputTalk_);
}
