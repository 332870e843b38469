using Engine;

namespace cardGames.piggy.views;

/// <summary>Repeats the header's coin box inside a popup that covers it. The end screen's box can't be lifted out of its overlay.</summary>
[Element]
public sealed class CoinBoxMirror : Component
{
    public Text m_amount = null!;

    /// <summary>Where coins land.</summary>
    public Node coin = null!;

    /// <summary>False for a mirror with a place of its own, to which its popup lets the coins fly.</summary>
    public bool isAtBox = true;

    /// <summary>Lifts the mirror above the rest of its popup.</summary>
    public bool IsOnTop { set => (Node.Get<Canvas>() ?? Node.Add<Canvas>(added => added.Order = 1)).Enabled = value; }

    protected override void OnEnabled() => Follow();

    protected override void OnLateUpdate() => Follow();

    private void Follow()
    {
        if (CardGamesPopupManager.Instance is not { Lobby_coins_box: { } box, Lobby_coins_balance: { } balance })
            return;
        if (isAtBox)
            Node.CanvasPosition = box.ToCanvas(box.Size / 2);
        m_amount.Content = balance.Node.Get<Text>()!.Content;
    }
}
