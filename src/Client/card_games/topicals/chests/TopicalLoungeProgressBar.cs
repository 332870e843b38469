using System.Numerics;
using cardGames.topicals.models;
using Engine;

namespace cardGames.views;

/// <summary>An upright bar that fills with the keys for the current chest.</summary>
[Element]
public sealed class TopicalLoungeProgressBar : Component
{
    private const float FillWidth = 149;
    private const float FullHeight = 600;

    private Topical? m_model;

    public float barFillDuration = .8f;
    public Text m_barText = null!;
    public Node m_barScale = null!;
    public Picture m_icon = null!;

    public void Init(Topical? model)
    {
        m_icon.Art = TopicalsController.Instance.GetActiveTopicalIcon_Large();
        m_model = model;
        UpdateBar();
    }

    public void UpdateBar()
    {
        if (m_model == null)
            return;
        SetBar(animate: false);
        SetLabel();
    }

    /// <summary>The keys that the next chest needs stay secret until it has been seen.</summary>
    public void SetLabel() => m_barText.Content = m_model switch
    {
        { CurrentStageThreshold: 0 } => "Free",
        { } model when TopicalsController.Instance.UserSawCurrentChestInPopup => $"{model.TopicalPoints}/{model.CurrentStageThreshold}",
        _ => $"{m_model?.TopicalPoints}",
    };

    public void SetBar(bool animate) => Fill(FullHeight * (m_model?.ProgressFraction ?? 0), animate);

    public void OnNewChestArrived()
    {
        SetLabel();
        SetBar(animate: true);
    }

    /// <summary>Shows the keys alone, while there is no chest.</summary>
    public void NoChest(long keys)
    {
        m_barText.Content = $"{keys}";
        Fill(0, animate: true);
    }

    private void Fill(float height, bool animate)
    {
        var size = new Vector2(FillWidth, height);
        if (animate)
            m_barScale.SizeTo(size, barFillDuration);
        else
            m_barScale.Size = size;
    }
}
