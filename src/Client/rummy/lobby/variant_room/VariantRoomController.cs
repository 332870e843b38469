using common;
using Engine;

namespace cardGames.views;

/// <summary>Keeps the offers of the variant room, of which one is in view.</summary>
[Element]
public sealed class VariantRoomController : Component
{
    private const float OFFSET_OUT = 10000;

    /// <summary>Holds an offer for each category that has been chosen, named after its zone.</summary>
    private Node? m_openTableContainer;

    public static VariantRoomController Instance => Singles.Get<VariantRoomController>();

    public event Action? OnSelectedItem;

    public void SetData(Node openTableContainer) => m_openTableContainer = openTableContainer;

    /// <summary>Brings the zone's offer into view, and no other.</summary>
    /// <returns>False if the room has no such offer yet.</returns>
    public bool FireInvokeForItem(string iZoneId)
    {
        Host.Raise(OnSelectedItem);
        ParkOffers();
        var offer = m_openTableContainer?.Find(iZoneId);
        offer?.Position = default;
        return offer != null;
    }

    public void ParkOffers() => m_openTableContainer?.Children.Each(offer => offer.Position = new(0, OFFSET_OUT));

    protected override void OnCreated() => Singles.Newest(this);
}
