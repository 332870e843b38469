using Engine;

namespace common;

/// <summary>
/// The bar of the loader and the login. Its own rectangle is narrow and unseen, because the login waits for a frame per unit;
/// <see cref="DrawnBar"/> shows the same share at any width.
/// </summary>
public sealed class LoaderProgressBar : LoadingBar
{
    private int shownPercent = -1;

    public Text PercentText = null!;
    public ProgressBar DrawnBar = null!;

    public float ValueToPercent(float value) => m_width * value;

    protected override void OnUpdate()
    {
        var width = m_progress_image.Width;
        if (width < ValueToPercent(m_cur_val))
            SetWidth(width + 1);
        if (width >= m_width)
            ReportDone();
    }

    protected override void Show(float val) => SetWidth(ValueToPercent(val));

    private void SetWidth(float width)
    {
        m_progress_image.Width = width;
        DrawnBar.Amount = width / m_width;
        var percent = Math.Min((int)(width * 100 / m_width), 100);
        if (percent == shownPercent)
            return;
        shownPercent = percent;
        PercentText.Content = $"{percent}%";
    }
}
