using Engine;
using rummy.controllers;

namespace rummy.views;

/// <summary>Shows one face of the installed deck.</summary>
[Element]
public sealed class CardImage : Component
{
    /// <summary>The node's own picture if it is not set.</summary>
    public Picture? cardImage;

    /// <summary>See <see cref="TableGraphicsLoader.CardModelToImageIndex"/>.</summary>
    public int cardIndex;

    protected override void OnCreated()
    {
        cardImage ??= Node.Get<Picture>();
        if (TableGraphicsLoader.Instance.Deck_images.ElementAtOrDefault(cardIndex) is { } face)
            cardImage?.Art = face;
    }
}
