/*
 * Fills each place under "Sizes" with the same avatar and each place under "Speakers" with a
 * different person. The speakers' views are kept, because the two message steps and the
 * completeness check work on them. The samples of sizes are not waited for.
 */
using cardGames.views;
using common.models;

namespace Gallery.avatars;

/// <summary>The avatar in the sizes of a list, a table and the creator, and its bubbles on all four sides.</summary>
public sealed class AvatarScene : WardrobeScene
{
    public override void Build(Stage stage)
    {
        var page = stage.Open("AvatarSizes");
        var anouk = SampleAvatars.Read("Anouk", "1|1|3||1_hf34|1_ff01|1_of01|1_au01|1_bu03|");
        foreach (var size in page.Find("Sizes")!.Children)
            Show(size, anouk);
        MAvatarModel[] people = [SampleAvatars.Tobias, SampleAvatars.Mirela, SampleAvatars.Deniz, SampleAvatars.Fox];
        // The index picks both the person and the ground, so the page may hold four speaker places
        // at most.
        var speakers = page.Find("Speakers")!.Children.Select((place, index) => Show(place, people[index], ground: index)).ToList();
        stage.IsComplete = () => !speakers.Exists(view => view.IsLoading);
        stage.Step("Short messages", () => speakers.ForEach(view => view.ShowChat("Nice draw!")));
        stage.Step("Long messages", () => speakers.ForEach(view => view.ShowChat("I was waiting for that <b>card</b> all evening.")));
        // The sign follows IsLoading at the moment of the step.
        stage.Step("Still loading", () => page.GetBelow<MAvatarView>()!.AvatarLoadedAssetsCounter(page.GetBelow<MAvatarView>()!.IsLoading ? +1 : -1));
    }
}
