using System.Runtime.CompilerServices;
using Engine;

namespace common;

/// <summary>The steps that the entry points of all popups share, so that an entry point only states what is its own.</summary>
public abstract partial class PopupManager
{
    /// <summary>Opens a popup's template, fills the view and adds it to the stack.</summary>
    /// <param name="addMode">Null shows the popup only on an empty stack.</param>
    /// <param name="closed">Runs when the popup closes; at once while its template is not built yet, so that a chain of popups goes on.</param>
    /// <param name="template">The template's name, if it is not that of the view's class.</param>
    /// <param name="unloadAssets">Drops idle pictures once the stack is empty again.</param>
    /// <returns>Null while the template is not built yet.</returns>
    protected T? Show<T>(AddMode? addMode, PopupClosedDelegate? closed = null, Action<T>? fill = null, string? template = null, bool unloadAssets = false,
        [CallerMemberName] string entry = "") where T : PopupBase
    {
        if (OpenIfBuilt<T>(template, entry: entry) is not { } popup)
        {
            closed?.Invoke();
            return null;
        }
        try
        {
            fill?.Invoke(popup);
        }
        catch
        {
            // Off the stack, nothing could close it.
            popup.Node.DestroyNow();
            throw;
        }
        AddPopup(popup.Node, addMode, closed, unloadAssets);
        return popup;
    }

    /// <summary>Opens a template without adding it to the stack. Returns null while it is not built yet.</summary>
    protected T? OpenIfBuilt<T>(string? template = null, Node? parent = null, [CallerMemberName] string entry = "") where T : Component
    {
        template ??= typeof(T).Name;
        return IsBuilt(template, entry) ? Host.Templates.Find(template).Open<T>(parent ?? m_popups.Node) : null;
    }

    /// <summary>True if there is such a template. Otherwise logs that the entry point is not built yet.</summary>
    protected bool IsBuilt(string template, [CallerMemberName] string entry = "") =>
        Host.Templates.Has(template) || NotBuilt.YetReturns(false, entry, file: GetType().Name);
}
