/*
 * Opens the loader screen and switches its containers by hand, so that states which pass quickly
 * can be looked at one by one. ShowBar sets up the bar with or without the splash, and the steps
 * replay it, show the logo or fill the bar.
 */
using common;

namespace Gallery.loader;

/// <summary>The states of the first scene, which the program passes within a second. The splash comes from the content host.</summary>
public sealed class LoaderScreenScene : GalleryScene
{
    public override string? Ground => null;

    public override string Player => "newcomer";

    public override void Build(Stage stage)
    {
        var loader = stage.Open("LoaderScreen").Get<LoaderController>()!;
        var assets = RemoteAssetManager.instance;
        // The picture arrives through the callback; ShowBar alone decides whether its node is
        // shown.
        assets.GetImage(assets.m_cdnBase, MultiAppManager.GetCDNWithBaseURL("Splash/splash-1.svg"), null, (sprite, _, _) => loader.m_bgImage.Art = sprite);
        ShowBar(withSplash: true);
        stage.Step("The logo", () =>
        {
            loader.LoaderContainer.Active = false;
            // Off first, so that turning it on is a change even when the step is repeated.
            loader.LogoAnimationContainer.Active = false;
            loader.LogoAnimationContainer.Active = true;
        });
        stage.Step("Without a splash", () => ShowBar(withSplash: false));
        stage.Step("With the splash", () => ShowBar(withSplash: true));
        stage.Step("The login fills the bar", () => loader.m_loader.UpdateWithAnim(1));

        void ShowBar(bool withSplash)
        {
            loader.LogoAnimationContainer.Active = false;
            loader.LoaderContainer.Active = true;
            loader.m_bgImage.Node.Active = withSplash;
            loader.defaultLogo.Active = !withSplash;
            // Back to empty at once, so each replay runs from 0 to half.
            loader.m_loader.UpdateImmediate(0);
            loader.m_loader.UpdateWithAnim(.5f);
        }
    }
}
