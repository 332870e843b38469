using Engine;

namespace common;

/// <summary>Chooses the environment of the next login. In this build all of them lead to the same server.</summary>
[Element]
public sealed class QAEnvSelectionPanelView : Component
{
    public Text m_currentEnvText = null!;

    /// <summary>Another environment has been chosen.</summary>
    public event Action? m_onLoginRequired;

    private static StateController State => StateController.Instance;

    public void btn_Env1Click() => Choose(1);

    public void btn_Env2Click() => Choose(2);

    public void btn_Env3Click() => Choose(3);

    public void btn_Env4Click() => Choose(4);

    public void OpenQAAdminPopup() => cardGames.CardGamesPopupManager.Instance.ShowQA_AdminPanel();

    protected override void OnStarted() => ShowName();

    private void Choose(int index)
    {
        if (index == State.GetQAEnvironment())
            return;
        State.SetQAEnvironment(index);
        ShowName();
        Host.Raise(m_onLoginRequired);
    }

    private void ShowName() => m_currentEnvText.Content = "Current Env: " + DevModePanel.NameOfEnvironment(State.GetQAEnvironment());
}
