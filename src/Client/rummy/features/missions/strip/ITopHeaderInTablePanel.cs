using Engine;

namespace rummy.views;

/// <summary>A panel of the table's strip.</summary>
public interface ITopHeaderInTablePanel
{
    /// <summary>Runs when the panel's intro has ended.</summary>
    Action<bool>? OnIntroAnimDone { get; set; }

    Node Node { get; }

    void CloseIfOpen();
}
