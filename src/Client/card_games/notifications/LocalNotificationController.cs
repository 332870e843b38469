using common;
using Engine;

namespace cardGames;

/// <summary>Reminds a player who has left the game.</summary>
public sealed class LocalNotificationController : Component
{
    public static LocalNotificationController Instance => Singles.Get<LocalNotificationController>();

    /// <summary>Set when the game itself sends the player out, to a web page or the store: that absence gets no reminder.</summary>
    public bool goingOutsideNoNotification { get; set; }

    /// <summary>Set when the game opens the store's payment dialog, which some systems count as leaving the game.</summary>
    public bool goingOutsideFromPurchaseNoNotificationForIOS { get; set; }

    protected override void OnCreated() => Singles.First(this);

    public void Init() => NotBuilt.Yet();
}
