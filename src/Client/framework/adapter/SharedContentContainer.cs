using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>Holds the templates of a feature. The game writes its containers into the adapter's template; features find them by class.</summary>
[Element]
public abstract class VelmoraContentContainerBase : Component;

/// <summary>The templates that all framework features share.</summary>
public class SharedContentContainer : VelmoraContentContainerBase
{
    public Template goodView = null!;
    public Template avatarView = null!;
    public Template? popupWrapper;
    public Template? overlayWrapper;

    public Template GoodView => goodView;

    public Template AvatarView => avatarView;

    /// <summary>The frame of a feature's popup, to be opened as an <see cref="IVelmoraPopupRef"/>.</summary>
    /// <exception cref="InvalidCastException">The template has no such view.</exception>
    public Template PopupWrapper => Checked(popupWrapper, nameof(popupWrapper));

    /// <inheritdoc cref="PopupWrapper"/>
    public Template OverlayWrapper => Checked(overlayWrapper, nameof(overlayWrapper));

    private Template Checked(Template? wrapper, string field) => wrapper?.Inspect(node => node.Get<IVelmoraPopupRef>() != null) == true
        ? wrapper
        : throw new InvalidCastException(
            $"ERROR - In the Velmora shared content container, the popup supplied to `{field}` must have a view script which implements IVelmoraPopupRef.");
}
