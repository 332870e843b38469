/*
 * Stages the end of a Gin round in which the opponent knocks. Begin puts the table into the
 * opponent's discard turn, moves the model on to EndRound and fills the MeldManager's record with
 * fixed cards. LayOpen then queues the animations that lay out both hands, so Begin has to be
 * called first.
 */
using cardGames.models;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery.table;

/// <summary>Mirela knocks at a <see cref="SampleTable"/>, and Anouk answers with two melds and a lay-off.</summary>
public static class SampleRoundEnd
{
    public static MeldManager Manager => BaseTableAnimationView.Instance!.MeldManager;

    /// <summary>Fills the record of the knock.</summary>
    public static MeldManager.EndGameData Begin(SampleTable table)
    {
        table.Refresh(GameState.Play, RummyGameState.OppoTurnDiscard);
        table.Model.State = RummyGameState.EndRound;
        Manager.ArrangeMeldsSorting(playerKnocked: false);
        Manager.StartNewEndGameSequence();
        // Taken only after the new sequence has started, so that the cards go into this knock's
        // record.
        var knock = Manager.CurrGameEndGameData;
        knock.KnockGinCard = new("QS");
        knock.OppoMelds = [MeldOf("3D4D5D6D", "1"), MeldOf("KHKDKC", "2")];
        knock.OppoDeadwood = new("AS2C5S");
        knock.PlayerMelds = [MeldOf("9S9D9C", "3"), MeldOf("5H6H7H8H", "4")];
        // Puts 2D at the left end of 3D4D5D6D. The "1" must be the ID that this meld got above.
        knock.PlayerAdds = [new(new("2D"), "1", attachToLeft: true, order: 0)];
        return knock;
    }

    /// <param name="then">Runs when both hands lie open.</param>
    public static void LayOpen(SampleTable table, Action then)
    {
        // The order matters: the opponent's melds have to lie there before the player's card can
        // be added to one, and the callback comes last.
        Action[] steps =
        [
            BaseTableAnimationView.Instance!.AnimTableToEndRound,
            Manager.BuildOppoMelds, Manager.BuildOppoLeftovers, Manager.PlayerBuildMelds, Manager.PlayerBuildLeftovers, Manager.BuildPlayerAdds, then,
        ];
        Array.ForEach(steps, table.Screen.AddAnimationEvent);
        table.Screen.PlayNextAnimationEvent();
    }

    /// <summary>
    /// A card's code has two characters, with 0 for a ten, so positions 0 and 2 hold the ranks of
    /// the first two cards. 9S9D9C compares 9 with 9 and is a set; 3D4D5D6D compares 3 with 4 and
    /// is a run. A single card would fail at position 2.
    /// </summary>
    private static Meld MeldOf(string cards, string id) => new(new CardsList(cards), cards[0] == cards[2] ? Meld.MeldType.SET : Meld.MeldType.RUN) { ID = id };
}
