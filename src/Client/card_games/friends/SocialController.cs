using common;
using Engine;

namespace cardGames.controllers;

/// <summary>Keeps the player's friends and their gifts.</summary>
public sealed class SocialController : Component
{
    public static SocialController Instance => Singles.Get<SocialController>();

    protected override void OnCreated() => Singles.First(this);

    public void RequestFacebookSocialData() => NotBuilt.Yet();

    public void StartAppRequestCheck() => NotBuilt.Yet();

    public void StopAppRequestCheck() => NotBuilt.Yet();

    public void ShowNativeInviteWithDefaults() => NotBuilt.Yet();
}
