using Engine;

namespace rummy.views;

/// <summary>Stands on the node of a table's controller, and hands out that controller and the hand view of the current game.</summary>
[Element]
public sealed class RummyGTFactory : Component
{
    private BaseTableAnimationView? baseTableAnimationViewObj;
    private BaseHandView? baseHandViewObj;

    /// <summary>Null while no table is on screen.</summary>
    public static RummyGTFactory? Instance => Singles.Find<RummyGTFactory>();

    // A table scene has the views of its own game alone, so the base class finds the right one.
    public BaseTableAnimationView? GetAnimationView() => baseTableAnimationViewObj ??= Node.Get<BaseTableAnimationView>();

    public BaseHandView? GetHandView() => baseHandViewObj ??= Node.GetBelow<BaseHandView>();

    // While one table replaces another both exist for a moment, and the new one must take over.
    protected override void OnCreated() => Singles.Newest(this);
}
