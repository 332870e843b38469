using cardGames;
using common;
using common.comm;
using rummy.models;

namespace rummy.comm;

/// <summary>A player's answer to a rematch.</summary>
public sealed class RematchCommand : OtherQueueCommand
{
    private const string ValidAnswer = "0";

    protected override void Handle(MMessage message)
    {
        if (!message.GetBool(2))
            EndGameController.Instance.OnRematchRefused();
        var isAtTable = BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game;
        if (message.GetString(0) == ValidAnswer && isAtTable && RummyModelManager.Instance.GetTable() is { } table)
            EndGameController.Instance.HandleRematchAnswer(table.LocalSeatOf(message.GetString(1)), accept: message.GetBool(2));
    }
}
