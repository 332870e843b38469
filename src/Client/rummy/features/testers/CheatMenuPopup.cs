using common;
using Engine;
using rummy.comm;
using rummy.controllers;

namespace rummy.views;

/// <summary>A tester's popup that closes with each cheat. It leaves first, because a refusal opens a popup of its own.</summary>
public abstract class CheatPopup : PopupBase
{
    public override void CloseButtonClicked() => Leave();

    protected void Send(Action<GameController> cheat)
    {
        Leave();
        cheat(GameController.Instance);
    }
}

/// <summary>Lets a tester choose how a round or the match ends.</summary>
public sealed class CheatMenuPopup : CheatPopup
{
    public TextField pointGapInput = null!;

    /// <summary>Its buttons stand in the order of <see cref="BaseCheatCommand.EndRoundResult"/>.</summary>
    public Node results = null!;

    public void OnClickSendCheat(int endRoundResult) => Send(game => game.SendDebugEndRoundCommand(endRoundResult));

    public void RandomCheat() => OnClickSendCheat(Host.Random.Next(Enum.GetValues<BaseCheatCommand.EndRoundResult>().Length));

    public void OnEndMatchWithPointGap(bool win)
    {
        if (int.TryParse(pointGapInput.Text, out var gap))
            Send(game => game.SendDebugEndRoundWithGapCommand(win, gap));
    }

    public void Rummy51CheatCommandWin() => Send(game => game.SendDebugRummy51Command(win: true));

    public void Rummy51CheatCommandLose() => Send(game => game.SendDebugRummy51Command(win: false));

    protected override void OnCreated()
    {
        base.OnCreated();
        results.Children.Each((button, index) => button.Get<Button>()!.Clicked += () => OnClickSendCheat(index));
    }
}
