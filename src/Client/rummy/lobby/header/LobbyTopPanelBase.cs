using cardGames.models;
using common.models;
using Engine;

namespace cardGames.views;

/// <summary>An experience bar, as the end of a match moves it.</summary>
public interface IProgressView
{
    void ShowInitialData();

    void StartProgressAnimation();

    void StartProgressAnimation(float delay);
}

/// <summary>What the end of a match needs of the header.</summary>
[Element]
public abstract class LobbyTopPanelBase : Component
{
    public abstract IProgressView ProgressBar { get; }

    /// <summary>Shows the player as he was before the match.</summary>
    public abstract void LoadProgress(LastProgress lastProgress, MAvatarModel? clientAvatarModel);

    public abstract void ShowTop(bool show, bool animate, bool show_dots, bool isEndOfMatch, bool interactable, bool isSkip);
}
