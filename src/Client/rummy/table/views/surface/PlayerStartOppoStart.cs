using common;
using Engine;
using rummy.controllers;
using rummy.models;
using SkiaSharp;

namespace rummy.views;

/// <summary>The banner that names the round and says who starts it.</summary>
[Element]
public sealed class PlayerStartOppoStart : Component
{
    private static readonly SKColorF FinalRoundColor = new SKColor(255, 0, 5);
    private static readonly SKColorF RoundColor = new SKColor(0, 210, 255);

    public Node banner = null!;
    public Text roundsText = null!;
    public Node finalRoundGlitters = null!;
    public Visual playerOppBG = null!;

    private Action? _onPlayerOppoStartAnimDoneCallback;

    private Animator playerStartOppoStart => Node.Get<Animator>()!;

    /// <param name="action">Runs when the banner has gone, unless it is stopped or started again before.</param>
    public void InitPlayerStartOppoStartAnim(RummyTable table, Action? action)
    {
        LoggerController.Write("InitPlayerStartOppoStartAnim", LoggerController.Module.Game);
        var match = table.RummyMatch as RummySitAndGoMatch;
        var round = table.GetRoundNumber();
        var isSingle = match?.NumOfRounds == 1;
        var isFinal = !isSingle && match?.IsFinalRound(round) == true;
        var name = isFinal ? "Final Round" : $"Round {round}";
        roundsText.Content = isSingle ? "Single Round" : name;
        finalRoundGlitters.Active = isFinal;
        playerOppBG.Tint = isFinal ? FinalRoundColor : RoundColor;
        _onPlayerOppoStartAnimDoneCallback = action;
        banner.Active = true;
        playerStartOppoStart.Play(table.CurrentPlayer == GameController.CLIENT ? "playerStart" : "oppoStart");
    }

    public void Stop()
    {
        playerStartOppoStart.Cancel();
        banner.Active = false;
    }

    public void PlayPlayerOppoStartSound() => RummySoundsController.Instance.PlayPlayerStartOppoStart();

    /// <summary>For a table whose banner comes before the deal.</summary>
    public void StartShuffleAnimation()
    {
        LoggerController.Write("StartShuffleAnimation", LoggerController.Module.Game);
        TableView.Instance?.RealDealFlow();
    }

    public void OnPlayerOppoStartAnimDone()
    {
        banner.Active = false;
        _onPlayerOppoStartAnimDoneCallback?.Invoke();
    }
}
