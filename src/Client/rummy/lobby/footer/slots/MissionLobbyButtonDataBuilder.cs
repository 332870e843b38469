using cardGames;
using cardGames.models;
using common;
using common.ims.model;

namespace rummy.views;

public sealed class MissionLobbyButtonDataBuilder : BasicLobbyButtonDataBuilder
{
    public override MetaType metaType => MetaType.Missions;

    private static MissionController Missions => MissionController.Instance;

    public static void SetGoodsData(IMSGoodsList? goodsList, GenericLobbyButtonData buttonData)
    {
        buttonData.ShouldShowItemOnTop = goodsList is { CountOfGoods: > 0 };
        if (!buttonData.ShouldShowItemOnTop)
            return;
        var item = buttonData.GoodsListOnLobbyButtonData;
        item.GoodsList = goodsList;
        item.GoOnTopPos = new(52.5f, -13);
        item.AnchorsMin = item.AnchorsMax = new(0, 1);
        item.SizeDelta = new(105, 105);
    }

    protected override bool Fill(GenericLobbyButtonData data)
    {
        data.BottomText = "Missions";
        data.ButtonIconPosition = new(0, 28);
        data.IconDeltaSize = new(163, 128);
        data.OnclickAction = ClickOf(() => Missions.DailyMissionButtonClicked(Mission.MissionTypes.Standard, claim: true, AddMode.ShowAndRemove), "Missions");
        if (!RunsFrom(Missions.Min_daily_mission_level, data))
            return true;
        data.ShouldShowCollect = Missions.ShowDailyMissionCollectIndication();
        if (Missions.ToClaimMissions is [var prize, ..])
            SetGoodsData(prize.Goods, data);
        else if (Store.GetMission(Missions.GetCurrMissionType()) is { Status: MissionController.MissionStatus.InProgress or MissionController.MissionStatus.Completed } mission)
            SetGoodsData(mission.GoodsList, data);
        return true;
    }
}
