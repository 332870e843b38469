using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using common;
using common.ims;
using common.ims.model;
using common.ims.views;
using common.utils;
using Engine;

namespace cardGames.ims;

/// <summary>The progress of the quest to which the banner's first child leads. Without such a quest the banner hides.</summary>
public sealed class CardGamesIMSQuestBannerInjector : IMSBannerInjector
{
    private static readonly string[] dataTexts = ["ProgressText", "Momentum_Text", "Timer_Text", "StageProgress_Text"];

    private Routine? m_timerRoutine;
    private Engine.Timer? momentumEnd;
    private float m_initialProgressPos;
    private Quest? m_quest;

    private static QuestsController Quests => QuestsController.Instance;

    private IMSInteractionZone? Child => m_iZone.ChildIds is [var id, ..] ? IMSController.Instance.FindIZoneById(id) : null;

    public override void OnBannerEnable() => UpdateView();

    public override void OnBannerDestroy()
    {
        m_timerRoutine?.Stop();
        if (Singles.Find<QuestsController>() is not { } quests)
            return;
        quests.OnQuestsDataReceived -= Follow;
        quests.OnEndGameQuestUpdated -= Follow;
    }

    public override void Clicked(int index = 0)
    {
        if (!TakeClick() || Child is not { } child)
            return;
        var quest = GetActiveQuest();
        if (!child.OptionalParam("diceId").IsNullOrEmpty())
            Quests.ShowQuestOpenTablePopupFromBanner(quest, child);
        else if (quest != null)
            Quests.ShowQuestPopupFromBanner(quest, child);
    }

    public void UpdateView()
    {
        m_quest = GetActiveQuest();
        m_bannerView.Node.Active = m_quest != null;
        if (m_quest == null)
            return;
        PopulateQuestData(m_quest);
        StartQuestTimer(m_quest);
    }

    protected override void BannerInject()
    {
        ActOnPress();
        SetDataTextVisibility(false);
        m_initialProgressPos = m_loaded_asset.Find("Fill_Progress_Bar")?.X ?? 0;
        Quests.OnQuestsDataReceived += Follow;
        Quests.OnEndGameQuestUpdated += Follow;
        UpdateView();
    }

    private void Follow(object? data) => UpdateView();

    private Quest? GetActiveQuest()
    {
        if (Child is not { } child || ModelManager.Instance.GetQuestsList() is not { } list)
            return null;
        var rewardId = child.Action.Kind switch
        {
            IMSActionKind.Quest => child.Action.Values.FirstOrDefault()?.Value,
            IMSActionKind.OpenTable => child.OptionalParam("diceId"),
            _ => "",
        };
        if (rewardId == null)
            LoggerController.Error("diceId is null in open table where it shouldn't be");
        return int.TryParse(rewardId, out var id) ? list.Quests.Find(quest => quest.RewardId == id) : null;
    }

    private void SetDataTextVisibility(bool isVisible) => dataTexts.Each(name => m_loaded_asset.Find(name)?.Active = isVisible);

    /// <summary>The fill slides out of its bar by the part that is missing.</summary>
    private void PopulateQuestData(Quest quest)
    {
        var percent = quest.CurrentStageData.StageProgressPercent;
        if (m_loaded_asset.Find("Fill_Progress_Bar") is { } fill)
            fill.X = m_initialProgressPos - (1 - percent / 100f) * fill.Width;
        m_loaded_asset.Find("ProgressText").Write($"{percent}%");
        ShowMomentum(quest.CurrentMomentumData);
        m_loaded_asset.Find("StageProgress_Text").Write($"STAGE {quest.CurrentStageData.CurrentStageNum}");
        SetDataTextVisibility(true);
    }

    private void ShowMomentum(Momentum momentum)
    {
        m_loaded_asset.Find("Momentum_Text").Write($"{(momentum.HasLapsed ? 1 : momentum.Factor):0.##}X");
        momentumEnd?.Cancel();
        if (!momentum.HasLapsed)
            momentumEnd = m_bannerView.Delay(DateUtils.TotalSeconds(momentum.EndDate), UpdateView, Clock.Wall);
    }

    private void StartQuestTimer(Quest quest)
    {
        m_timerRoutine?.Stop();
        if (!m_bannerView.IsRunning)
            return;
        var seconds = DateUtils.TotalSeconds(quest.EndDate);
        if (seconds < 0)
        {
            LoggerController.Write($"Quest End time in the past, questId:{quest.QuestId}");
            Hide();
        }
        else if (m_loaded_asset.Find("Timer_Text")?.Get<Text>() is { } text)
        {
            m_timerRoutine = m_bannerView.Run(QuestsController.RunTimer(TimeSpan.FromSeconds(seconds), text, prefix: "", Hide));
        }
    }

    private void Hide() => m_bannerView.Node.Active = false;
}
