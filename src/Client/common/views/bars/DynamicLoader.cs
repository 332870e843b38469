namespace common;

/// <summary>A loading bar whose fill keeps its width and slides in from the left.</summary>
public sealed class DynamicLoader : LoadingBar
{
    /// <summary>The bar counts as full when the fill is this many units from its place.</summary>
    private const float NearEnough = 2;

    public float ValToPos(float val) => m_width * val - m_width;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_progress_image.Width = m_width;
    }

    protected override void OnUpdate()
    {
        var x = m_progress_image.X;
        if (x < ValToPos(m_cur_val))
            m_progress_image.X = x + 1;
        if (x >= -NearEnough)
            ReportDone();
    }

    protected override void Show(float val) => m_progress_image.X = ValToPos(val);
}
