using common.ims.model;
using common.models;
using Engine;

namespace common.controllers;

/// <summary>The game's one gateway to adverts.</summary>
public sealed class VideoAdController : Component
{
    public static VideoAdController Instance => Singles.Get<VideoAdController>();

    protected override void OnCreated() => Singles.First(this);

    public event Action<Bonus.BonusTypes, IMSInteractionZone?>? OnRewardedVideoServed { add => NotBuilt.Yet(); remove { } }

    public event Action<Bonus.BonusTypes, IMSInteractionZone?>? OnVideosNotAvailable { add => NotBuilt.Yet(); remove { } }

    /// <summary>Each login clears it, because the agent belongs to one user.</summary>
    public bool isAgentInitialized { get; set; }

    public bool AreVideosAvailable => NotBuilt.YetReturns(false);

    public void ShowRewardedVideo(Bonus.BonusTypes bonusTypes, IMSInteractionZone? originIzone, bool isRetryAfterNotAvailable = false) => NotBuilt.Yet();

    public void InitAgentForRewardedVideo(CommonUser user) => NotBuilt.Yet();

    public void InitInterstitials(CommonUser user) => NotBuilt.Yet();
}
