using cardGames.quests;
using cardGames.quests.models;
using common;
using Engine;

namespace cardGames.views;

/// <summary>Announces a quest boost that was won at the table, before it flies to the quest's panel.</summary>
public class QuestBoostRewardOverlay : OverlayBase
{
    public sealed class Boost
    {
        public Node holder = null!;
        public Picture boostIconImage = null!;
        public Picture bgRankImage = null!;
        public Picture tagImage = null!;
        public Text tagText = null!;
    }

    private Action<QuestBoostAward>? callback;

    public Animator animator = null!;
    public Node MomentumHolder = null!;
    public Text MomentumMultiplier = null!;
    public List<Boost> boosts = [];

    protected QuestBoostAward Award { get; private set; } = null!;

    /// <param name="Callback">Runs once, when the boost arrives.</param>
    public void SetData(QuestBoostAward award, Action<QuestBoostAward>? Callback)
    {
        var quests = QuestsController.Instance;
        Award = award;
        callback = Callback;
        MomentumMultiplier.Content = "x" + MathF.Round(award.Momentum);
        MomentumHolder.Active = award.Momentum > 1;
        SetVisuals(quests.GetQuestBoostIcon_Ingame(award.QuestId), quests.QuestBoostLevelImages.ElementAtOrDefault(award.BagId),
            quests.QuestBoostTagLevelImages.ElementAtOrDefault(award.BagId), award.BagsCount);
        PlayAnimation();
    }

    /// <summary>Without art for the bag's level, the boosts keep that of their template.</summary>
    public void SetVisuals(string iconSprite, string? bgRankSprite, string? tagSprite, int multiplier)
    {
        foreach (var boost in boosts)
        {
            boost.boostIconImage.Art = iconSprite;
            boost.bgRankImage.Art = bgRankSprite ?? boost.bgRankImage.Art;
            boost.tagImage.Art = tagSprite ?? boost.tagImage.Art;
            boost.tagText.Content = "x" + multiplier;
        }
    }

    /// <summary>Shows a boost for each step of the momentum, as far as there are any. Whatever is played must call the two operations below.</summary>
    public virtual void PlayAnimation()
    {
        foreach (var (index, boost) in boosts.Index())
            boost.holder.Active = index < Math.Max(1, MathF.Round(Award.Momentum));
        animator.Play("Award");
    }

    public void StartAwardCounter()
    {
        var count = callback;
        callback = null;
        count?.Invoke(Award);
    }

    public void AnimationDone() => m_manager?.HideOverlay(this);
}
