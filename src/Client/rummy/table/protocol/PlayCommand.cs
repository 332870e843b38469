using common;
using common.comm;
using rummy.models;

namespace rummy.comm;

/// <summary>A move at a Gin table.</summary>
public sealed class PlayCommand : BasePlayCommand
{
    public override void ProcessPlayData(ParamList data)
    {
        if (RummyModelManager.Instance.GetTable() is null or { Game_id: MultiPlayerUtils.NoGame } || gameController.SearchingForPlayers)
        {
            PopupManager.Instance.ShowForceDisconnectedPopup(Reason.SocketDisconnected);
            return;
        }
        var status = (ResponseStatus)data.GetInt(At.Status);
        if (status == ResponseStatus.OK)
            HandleResponse(data);
        else if (status is >= ResponseStatus.Illegal_Card and <= ResponseStatus.Illegal_Move_Order)
            HandleIllegalStatus(status);
        else
            throw new FormatException("Unknown/illegal/unhandled response status received");
    }
}
