#pragma once

// One ball of the round.
struct BallData {
  int m_callNumber = 0;
  int m_callIndex = 0;  // its place in the order of the calls
  int m_column = 0;
};
