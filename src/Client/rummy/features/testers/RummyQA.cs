using System.Text.Json.Nodes;
using common;
using common.utils;
using Engine;
using rummy.comm;
using rummy.controllers;

namespace rummy.views;

/// <summary>Lets a tester change the faces of the cards, and the number of games that he has played.</summary>
public sealed class RummyQA : PopupBase
{
    public Toggle useAltToggle = null!;
    public TextField gamePlayed = null!;

    public void OnUseArtChanged(bool value)
    {
        TableGraphicsLoader.Instance.SetUseAltCards(value);
        RummyStateController.Instance.SetUseAlternativeCardFaces(value);
    }

    public void SetGamesPlayed()
    {
        if (!int.TryParse(gamePlayed.Text, out var games))
            return;
        Leave();
        Singles.Get<RummyCommManagerJava>().SetTotalGames(ResetGamesCompleted, games);
    }

    public override void CloseButtonClicked() => Leave();

    /// <summary>The faces change when the panel has gone.</summary>
    public override void OnExitAnimDone()
    {
        TableGraphicsLoader.Instance.LoadCardsGraphics();
        BaseTableAnimationView.Instance?.Node.AllBelow<GamePieceView>().Each(piece => piece.UpdateCardDeck());
        base.OnExitAnimDone();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        useAltToggle.On = RummyStateController.Instance.GetUseAlternativeCardFaces();
        useAltToggle.Changed += OnUseArtChanged;
    }

    /// <summary>The client learns the number of games only from a login.</summary>
    private static void ResetGamesCompleted(bool success, JsonNode? responseData)
    {
        if (!success)
            LoggerController.Error("failed to reset games. error number: " + responseData.Int("eNr"));
        else
            LobbyController.Instance.LoginAfterSessionTimeoutFromGameScene();
    }
}
