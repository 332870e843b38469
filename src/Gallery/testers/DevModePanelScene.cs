/*
 * Lays the developer panel over the sample lobby, toggles it once, and adds steps that switch the
 * environment, send a log and show the testers' buttons.
 */
using common;

namespace Gallery.testers;

/// <summary>The developer panel as F12 opens it above a screen.</summary>
public sealed class DevModePanelScene : GalleryScene
{
    private const int Environments = 4;

    public override void Build(Stage stage)
    {
        SampleLobby.Open(stage);
        var panel = stage.Open<DevModePanel>();
        panel.Toggle();
        var state = StateController.Instance;
        // Goes round from 1 to 4: 3 % 4 + 1 is 4, and 4 % 4 + 1 is 1 again.
        stage.Step("Another environment", () => state.SetQAEnvironment(state.GetQAEnvironment() % Environments + 1));
        stage.Click("SendLog", "Send log");
        stage.Step("For a tester", () => panel.m_tester_buttons.Active = true);
        stage.Step("Close or open", panel.Toggle);
    }
}
