using cardGames.models;
using Engine;
using LocalServer;
using rummy.comm;
using rummy.controllers;
using rummy.models;
using rummy.views;

namespace Gallery;

/// <summary>Brings a logged-in game to a table, and holds what it shows against the server.</summary>
public static class TestTableExtensions
{
    /// <summary>The table as the client knows it, fetched from the server.</summary>
    public static RummySitAndGoMatch FetchTable(this TestGame game, TableOffer offer) =>
        game.Ask<Match?>(answer => RummyCommManager.Instance.GetTableData($"{offer.Id}", (_, match) => answer(match))) as RummySitAndGoMatch
        ?? throw new InvalidOperationException($"The server doesn't know the table {offer.Id}.");

    /// <summary>The server's view of the player's match; null if he has none.</summary>
    public static LocalServer.MatchView? MatchOnServer(this TestGame game) =>
        game.World.Backend.Get<Tables>().Look(game.Do(() => ModelManager.Instance.GetUser()!.GetID()));

    /// <summary>Lets the pictures go that are ready for a table.</summary>
    /// <returns>How many there were; none for a player who has stayed in the lobby.</returns>
    public static int ReleaseTablePictures(this TestGame game)
    {
        var held = game.Host.TakeCensus().Pictures;
        game.Do(TableGraphicsLoader.Instance.ClearLoadedTable);
        return held - game.Host.TakeCensus().Pictures;
    }

    /// <summary>Compares hand, pile, deck, melds, turn, round and figures, in the model and on screen. It means something only while no message or card travels.</summary>
    /// <returns>Null if client and server agree.</returns>
    public static string? DifferenceFromServer(this TestGame game)
    {
        var server = game.MatchOnServer()!;
        var table = game.Do(() => GameController.Instance.currentTable)!;
        var expected = Describe(new(server.Hand), server.Pile, server.DeckCount, server.IsPlayersTurn, server.Round);
        var surface = game.Do(() => BaseTableAnimationView.Instance)!;
        var tiles = surface as TableAnimationsViewTessora;
        // A reconnect cuts the model's pile of tiles to the two that are shown.
        var modelPile = tiles != null ? WholePile($"{table.DiscardPile}") : $"{table.DiscardPile}";
        var found = Describe(table.GetPlayer(GameController.CLIENT)!.Hand, modelPile, table.CardsRemainingInDeck, table.IsPlayerTurn, table.GetRoundNumber());
        var hand = new CardsList(surface.HandView.Pieces.Select(piece => piece.CardModel!));
        var pile = string.Concat(surface.PileView.GetCardsHolder().AllBelow<GamePieceView>().Select(piece => piece.CardModel));
        // Late in a Contract round the pile on screen has lost its lower cards.
        if (tiles != null || (surface is TableAnimationsViewRummy51 && server.DeckCount <= GameController.DeckCountThatClearsPile))
            pile = WholePile(pile);
        var shown = Describe(hand, pile, surface.DeckView.ShownCount, table.IsPlayerTurn, table.GetRoundNumber());
        return found == expected && shown == expected ? game.Do(() => DifferenceInMelds(server) ?? DifferenceInFigures(server) ?? tiles?.Disorder)
            : $"The server has {expected}; the model has {found}; the screen shows {shown}.";

        // After a pick-up nothing may be left of a pile that was cut, but only until the discard.
        string WholePile(string top) => server.Pile.EndsWith(top, StringComparison.Ordinal) && (top != "" || server.HasDrawn) ? server.Pile : top;
    }

    private static string? DifferenceInMelds(LocalServer.MatchView server)
    {
        if (Rummy51MeldManager.Instance is not { } melds)
            return null;
        var expected = string.Join(' ', server.Melds.Select(meld => $"{meld.Id}:{meld.Cards}").Order());
        var found = string.Join(' ', OnTableMeldsModel.Instance.GetAllMelds().Select(meld => $"{meld.ID}:{meld}").Order());
        var shown = string.Join(' ', melds.entireMeldView.GetAllMeldViews()
            .Select(view => $"{melds.GetMeldIDByRummmy51Id(view.MeldId)}:{Rummy51SelectedCardController.GetCardViewListString(view.CardViews)}").Order());
        return found == expected && shown == expected ? null : $"The server has the melds {expected}; the registry has {found}; the area shows {shown}.";
    }

    private static string? DifferenceInFigures(LocalServer.MatchView server)
    {
        var hud = TableView.Instance!.TableContentsView;
        var backs = OppoHandCardsInfo.Instance!;
        var opponentsCards = server.OpponentHand.Length / 2;
        var expected = $"{server.Score} Pt. to {server.OpponentScore} Pt., deck {server.DeckCount}, opponent's cards {opponentsCards}";
        // A Gin table shows the opponent's cards only to players who have a choice of decks.
        var shown = $"{hud.userPlayerView.currPoints.Content} to {hud.opponentPlayerView.currPoints.Content}, deck {hud.deckSizeIndicator.GetBelow<Text>()!.Content}, "
            + $"opponent's cards {(backs.IsShown ? backs.ShownCount : opponentsCards)}";
        return shown == expected ? null : $"The server has {expected}; the screen shows {shown}.";
    }

    private static string Describe(CardsList hand, string pile, int deck, bool isOwnTurn, int round) =>
        $"hand {string.Concat(hand.Select(card => $"{card}").Order())}, pile {pile}, deck {deck}, {(isOwnTurn ? "own" : "other")} turn, round {round}";
}
