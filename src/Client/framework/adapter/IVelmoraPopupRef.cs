using Engine;

namespace Velmora.Bits.SharedAssets;

/// <summary>How the game places a feature's popup among its own.</summary>
public enum VelmoraPopupAddMode
{
    AddToQueueStart = 0,
    AddToQueueEnd = 1,
    ShowImmediatelyAndRemoveOther = 2,
    ShowImmediatelyAndKeepOther = 3,
    ShowImmediatelyAndCloseAllOthers = 4,
    ShowImmediatelyOverCurrent = 5,
}

/// <summary>A popup or overlay that the game shows for a feature.</summary>
public interface IVelmoraPopupRef
{
    /// <summary>The popup's own node.</summary>
    Node Node { get; }

    /// <summary>What <see cref="AddContent"/> has opened in it.</summary>
    Node? Content { get; }

    void Close();

    void SetTitle(string titleText);

    void SetCloseButtonState(bool state);

    void AddContent(Template content);
}
