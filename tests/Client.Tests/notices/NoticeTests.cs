using common;
using common.comm;
using Engine;
using LocalServer;
using rummy.comm;

namespace Client.Tests;

/// <summary>What a player sees of the troubles with the main server.</summary>
public sealed class NoticeTests : IDisposable
{
    private readonly ServerRun all = new();
    private int answers;

    public NoticeTests() => all.LogIn();

    private static PopupManager Popups => PopupManager.Instance;

    private static RestClient Client => RummyCommManager.Instance.Rest_Client;

    public void Dispose() => all.Dispose();

    private void Send() => Client.SendRequest(new("reconnect", [], (_, _) => answers++));

    private T WaitFor<T>() where T : PopupBase
    {
        all.RunUntil(Popups.IsPopupOfTypeShown<T>, typeof(T).Name);
        all.Game.Host.Run(.6);
        return (T)Popups.GetOpenPopup!;
    }

    [Theory]
    [InlineData(801, "Another device is connected")]
    [InlineData(803, "Your account has been suspended")]
    public void TroubleWithTheAccountIsTold(int error, string text)
    {
        all.Faults.Add(Fault.Error(Target.Command(), error));
        Send();
        Assert.StartsWith(text, WaitFor<MessagePopup>().Message);
    }

    [Fact]
    public void MaintenanceCoversEverything()
    {
        all.Faults.Add(Fault.Error(Target.Command(), 5002));
        Send();
        WaitFor<MaintenancePopup>();
    }

    [Fact]
    public void OnlyThePlayerSendsALostRequestAgain()
    {
        var sentAgain = 0;
        all.Game.Host.Log.Written += line => sentAgain += line.Text.StartsWith("Sending request again") ? 1 : 0;
        all.Faults.Add(Fault.CutAfter(Target.Command(), times: 2));
        Send();
        WaitFor<MessagePopup>();
        Popups.ShowMessagePopup("Something else", AddMode.ShowAndKeep);
        all.Game.Host.Run(1);
        Popups.HidePopup();
        all.Game.Host.Run(1);
        Assert.Equal(0, sentAgain);
        all.Game.Host.Click(WaitFor<MessagePopup>().m_ok.Node);
        all.RunUntil(() => answers == 1, "the answer");
        all.Game.Host.TakeErrors();
    }

    [Fact]
    public void WhoIsConnectedElsewhereSeesOnePopup()
    {
        Client.Login_token = "stolen";
        Send();
        WaitFor<DisconnectPopup>();
        Assert.Equal((1, 0), (Popups.ActivePopupCount, answers));
        all.Game.Host.TakeErrors();
    }
}
