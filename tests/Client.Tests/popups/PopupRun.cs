using cardGames;
using common;
using Engine;

namespace Client.Tests;

/// <summary>A running game that records the events of its popup stack as text.</summary>
internal sealed class PopupRun : IDisposable
{
    private readonly GameRun run = new();
    private readonly List<string> told = [];

    public PopupRun()
    {
        Host.Step(.01);
        Stack.OnPopupShown += isShown => told.Add(isShown ? "shown " + Stack.GetOpenPopup!.Node.Name : "hiding");
        Stack.OnPopupDestroyed += count => told.Add($"{count} left");
        Stack.OnLastPopupClosed += () => told.Add("last");
    }

    public HeadlessHost Host => run.Host;

    public CardGamesPopupManager Stack => CardGamesPopupManager.Instance;

    public string Shown => Stack.GetOpenPopup?.Node.Name ?? "";

    public string Listed => string.Join(' ', Stack.Node.AllBelow<PlainPopup>().Where(popup => popup.IsAlive()).Select(popup => popup.Node.Name).Order());

    public PlainPopup Add(string name, AddMode? mode = AddMode.ShowAndRemove)
    {
        var popup = new Node(Stack.Node, name, node => node.Add<PlainPopup>()).Get<PlainPopup>()!;
        Stack.AddPopup(popup.Node, mode, () =>
        {
            told.Add(name + " closed");
            popup.Closed?.Invoke();
        });
        return popup;
    }

    /// <summary>Lets all animations finish, then returns the events recorded since the last call.</summary>
    public string Settle()
    {
        Host.Run(1.5);
        return Take();
    }

    public string Take()
    {
        var text = string.Join(", ", told);
        told.Clear();
        return text;
    }

    public void Dispose() => run.Dispose();
}

internal sealed class PlainPopup : PopupBase
{
    public Action? Closed { get; set; }
}
