/*
 * Holds the number of a round, 0 until it is set.
 */
namespace cardGames.models;

public class RoundResults
{
    private int m_round_number;

    public int GetRoundNumber() => m_round_number;

    public void SetRoundNumber(int round_number) => m_round_number = round_number;
}
