using Engine;

namespace common;

/// <summary>Shows how far a download has come, of one file or of several, and can stop it.</summary>
public sealed class LoadingAssetPopup : PopupBase
{
    private float[] multiAssetsProgress = [];
    private string?[] m_multi_images_urls = [];
    private string? m_image_url;

    /// <summary>The way of the filled part from empty to full.</summary>
    public float Loader_len = 650;
    public Node m_progress = null!;
    public Text m_progress_text = null!;

    public bool IsMultiAssets { get; private set; }

    public Action? OnPopupShown { get; set; }

    public Action? Cancel_delegate { get; set; }

    /// <summary>What is being loaded; the first one of several.</summary>
    public string? Image_url
    {
        get => m_image_url;
        set
        {
            m_image_url = value;
            if (IsMultiAssets)
                m_multi_images_urls[0] = value;
        }
    }

    public void InitMultiAssetsProgress(int numOfAssets)
    {
        multiAssetsProgress = new float[numOfAssets];
        m_multi_images_urls = new string?[numOfAssets];
        IsMultiAssets = true;
    }

    /// <param name="index">From 1 on: 0 is <see cref="Image_url"/>.</param>
    public void AddUrl(string url, int index)
    {
        if (!IsMultiAssets)
            throw new InvalidOperationException("cannot add extra URLs before initializing as multi assets progress");
        if (index <= 0 || index >= m_multi_images_urls.Length)
            throw new ArgumentException($"cannot add extra URL at index {index}. it should be between 1 and {m_multi_images_urls.Length - 1}");
        m_multi_images_urls[index] = url;
    }

    /// <param name="progress_value">From 0 to 1.</param>
    public void UpdateProgress(float progress_value)
    {
        if (!this.IsAlive())
            return;
        m_progress.X = Loader_len * progress_value - Loader_len;
        m_progress_text.Content = $"%{progress_value * 100:F2}";
    }

    /// <summary>Shows the mean of all.</summary>
    public void UpdateMultiProgress(int asset, float progress_value)
    {
        multiAssetsProgress[asset] = progress_value;
        UpdateProgress(multiAssetsProgress.Average());
    }

    public Action<float> GetProgressFunction() => UpdateProgress;

    public override void Show(PopupManager manager)
    {
        base.Show(manager);
        UpdateProgress(0);
    }

    public override void OnEnterAnimDone()
    {
        base.OnEnterAnimDone();
        Host.Raise(OnPopupShown);
    }

    public void Cancel()
    {
        Host.Raise(Cancel_delegate);
        Leave();
    }

    /// <summary>Stops what is being loaded.</summary>
    public void CancelGetImages()
    {
        var urls = IsMultiAssets ? m_multi_images_urls : [m_image_url];
        urls.NotNull().Each(RemoteAssetManager.instance.CancelGetImage);
    }

    public void ClosePopup() => Leave();
}
