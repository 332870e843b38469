using cardGames.models;
using common;
using rummy.models;

namespace rummy.controllers;

// The knock, and the other side's lay-offs.
public sealed partial class GameController
{
    public void OnPlayerKnock(CardsList leftovers, List<Meld> melds, Card discardedCard) => NotBuilt.Yet();

    public void OnOpponentKnock(CardsList leftovers, List<Meld> melds, Card discardedCard, int opponent_position) => NotBuilt.Yet();

    public void OnPlayerDone(CardsList leftovers, List<Meld> melds, List<AddOperation> adds)
    {
        NotBuilt.Yet();
        ReleaseGameQueue();
    }

    public void OnOpponentDone(CardsList leftovers, List<Meld> melds, List<AddOperation> adds)
    {
        NotBuilt.Yet();
        ReleaseGameQueue();
    }
}
