using common;
using Engine;

namespace rummy.views;

/// <summary>Says that files of the content host keep failing. It is a panel of the lobby scene, beside the stack, so that no login removes it.</summary>
[Element]
public sealed class LobbyErrorMessagePopup : Component
{
    private Action? afterOk;

    /// <summary>The dark ground with the popup on it.</summary>
    public Node m_errorMessageMask = null!;

    protected override void OnStarted()
    {
        var assets = RemoteAssetManager.instance;
        assets.ShowErrorMessageFromLoader += SetActive;
        AtEnd(() => assets.ShowErrorMessageFromLoader -= SetActive);
    }

    /// <summary>Whoever has failed waits for the OK, which nobody can press any more.</summary>
    protected override void OnDestroyed()
    {
        if (afterOk != null && !Host.IsEnding)
            Host.MainThread.Post(afterOk);
    }

    public void SetActive(bool active, Action? clickingHandlerDelegate)
    {
        m_errorMessageMask.Active = active;
        afterOk = active ? clickingHandlerDelegate : null;
    }

    public void OkButtonClicked()
    {
        var action = afterOk;
        SetActive(false, null);
        action?.Invoke();
    }
}
