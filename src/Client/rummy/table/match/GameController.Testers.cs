using common;
using common.comm;
using rummy.comm;
using rummy.models;

namespace rummy.controllers;

// What testers can ask of the server in their own turn. A server that is not in test mode refuses all of it.
public sealed partial class GameController
{
    /// <summary>The scene of a Contract round in which the deck has run out.</summary>
    public const int HitTheWallScene = 8;

    private const int CardsAtTheWall = 2;
    private const int LargestScoreGap = 200;
    private const float CheatRefusalSeconds = 1.75f;
    private const string OnlyInPlayTurn = "you can only cheat during your normal play turn";

    /// <summary>True while the table shows a cheat that the server has yet to answer, so that a refusal must fetch the table anew.</summary>
    private bool isCheatShown;

    private static RummyCommandsBuilder Builder => RummyCommandsBuilder.Instance;

    private bool IsPlayerTurn => IsAtTable && currentTable is { IsPlayerTurn: true };

    /// <summary>Turns the letters of the tiles' colours into those of the suits.</summary>
    public static string ReplaceTilesChars(string text) => text.Replace('R', 'C').Replace('B', 'D').Replace('G', 'H').Replace('Y', 'S');

    public void SendDebugEndRoundCommand(int endRoundResult)
    {
        if (MayCheat(IsPlayerTurn && Table.State is RummyGameState.PlayerTurnDraw or RummyGameState.PlayerTurnDiscard, OnlyInPlayTurn))
            Server.Send(Builder.BuildCheatCommand((BaseCheatCommand.EndRoundResult)endRoundResult));
    }

    public void SendDebugEndRoundWithGapCommand(bool win, int scoreGap)
    {
        if (MayCheat(IsPlayerTurn, "you can only cheat during your turn")
            && MayCheat(scoreGap is >= 1 and <= LargestScoreGap, "point gap can be between 1 and 200 points only"))
            Server.Send(Builder.BuildEndRoundGapCheatCommand(win, scoreGap));
    }

    public void SendDebugRummy51Command(bool win)
    {
        if (!SendInOwnTurn(Builder.BuildRummy51CheatCommand(win)))
            return;
        AnimationView?.EnableUndoBtn(false);
        if (!win)
            return;
        isCheatShown = true;
        HandView?.ClearHand(rememberLastHand: true);
        AnimationView?.PileView.ClearDiscardPile();
    }

    /// <param name="gameType">The number of a scene, from 1 to <see cref="HitTheWallScene"/>.</param>
    public void SendContractSetRoundCommand(int gameType)
    {
        if (!SendInOwnTurn(Builder.BuildContractMetCommand(gameType)) || gameType != HitTheWallScene)
            return;
        isCheatShown = true;
        Table.RemoveTopCardFromDeck(CardsAtTheWall);
    }

    /// <param name="text">As <see cref="RummyCommandsBuilder.ParseSetUserCardsRequestData"/> reads it, with suits or with the tiles' colours.</param>
    public void SendContractSetUserCardsCommand(string text) => SendInOwnTurn(Builder.BuildContractSetUserCommand(ReplaceTilesChars(text)));

    /// <summary>Called with the answer to a cheat that may have been shown before it.</summary>
    public void OnCheatAnswered(bool isAccepted)
    {
        var mustRefresh = isCheatShown && !isAccepted;
        isCheatShown = false;
        if (mustRefresh)
            ReconnectForRefresh(fullRefresh: false);
    }

    private static bool MayCheat(bool isAllowed, string refusal)
    {
        if (isAllowed)
            return true;
        LoggerController.Warning(refusal);
        PopupManager.Instance.ShowAutoMessagePopup(refusal, CheatRefusalSeconds, AddMode.ShowAndRemove, override_depth: Depths.Notice);
        return false;
    }

    private bool SendInOwnTurn(MMessage request)
    {
        if (!MayCheat(IsPlayerTurn, OnlyInPlayTurn))
            return false;
        Server.Send(request);
        return true;
    }
}
