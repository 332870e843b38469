using common.comm;

namespace rummy.comm;

/// <summary>The account has logged in elsewhere.</summary>
public sealed class ReloginHybridCommand : Command
{
    public override CommandsManager.QueueTypes QueueType => CommandsManager.QueueTypes.None;

    public override void Execute(MMessage message)
    {
        if (message.GetInt(0) > 0)
            RummyPopupManager.Instance.ShowConnectedOnAnotherDevicePopup();
    }
}
