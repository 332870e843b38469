using Engine;
using platform;

namespace common.controllers;

/// <summary>Lives as long as the program, so it carries the work that must outlast the screen that began it.</summary>
public abstract class CommonSocialController : Component
{
    public static CommonSocialController Instance => Singles.Get<CommonSocialController>();

    public ISharing Sharing { get; set; } = null!;

    protected override void OnCreated() => Singles.Newest(this);
}
