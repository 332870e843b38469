using common;
using common.utils;
using Engine;

namespace cardGames.views.popups;

/// <summary>Offers a new version of the program. If the update is forced, nothing closes it.</summary>
public sealed class NewVersionPopup : PopupBase
{
    private Action? m_on_no_new_version;

    public Text m_body_text = null!;

    /// <summary>It shares a row with the update button, which moves to the middle when this one is hidden.</summary>
    public Node m_CancelButton = null!;

    public override int Depth => Depths.Notice;

    public void buildPopup(VersionData versionData, int currentVersion, Action? onNoNewVersion)
    {
        m_on_no_new_version = onNoNewVersion;
        m_CancelButton.Active = !versionData.m_force_update;
        var request = versionData.m_force_update ? "This update is required in order to continue playing." : "Please update in order to continue playing.";
        m_body_text.Content = $"A new version is available!\n\n{request}\n\n<size=36>Latest version: {FormatUtils.VersionCodeToVersion(versionData.m_version)}</size>";
    }

    public void UpdateButtonClicked() => VersionController.Instance.OpenAppStore();

    public void CancelButtonClicked()
    {
        // The button can still be hit while the popup fades out.
        if (IsClosing)
            return;
        Host.Raise(m_on_no_new_version);
        Leave();
    }

    public override void OnBackButtonClicked()
    {
        if (m_CancelButton.Active)
            CancelButtonClicked();
    }
}
