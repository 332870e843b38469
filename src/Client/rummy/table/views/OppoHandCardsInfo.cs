using common;
using Engine;

namespace rummy.views;

/// <summary>The backs of the opponent's cards.</summary>
public class OppoHandCardsInfo : Component
{
    public static OppoHandCardsInfo? Instance => Singles.Find<OppoHandCardsInfo>();

    public void Show(bool show) => NotBuilt.Yet();

    protected override void OnCreated() => Singles.Newest(this);
}
