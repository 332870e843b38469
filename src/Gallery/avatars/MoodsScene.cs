/*
 * Builds a table of forty cells, five people by eight moods, row by row. Each view is stored with
 * its mood in one list, which serves both the completeness check and the step that plays
 * everything. A cell's own button goes through PlayAnimation, while the step sets the animator's
 * trigger directly.
 */
using cardGames.views;
using common.models;
using Engine;
using static cardGames.views.MAvatarView;

namespace Gallery.avatars;

/// <summary>Five people in every mood. A step shows all at once without voices; a click on a face plays its mood with the voice.</summary>
public sealed class MoodsScene : WardrobeScene
{
    private static readonly AvatarAnimationStateTrigger[] columns =
    [
        AvatarAnimationStateTrigger.Idle, AvatarAnimationStateTrigger.Crying, AvatarAnimationStateTrigger.Angry, AvatarAnimationStateTrigger.Love_1,
        AvatarAnimationStateTrigger.Love_2, AvatarAnimationStateTrigger.Sleepy, AvatarAnimationStateTrigger.Curses, AvatarAnimationStateTrigger.Teleport,
    ];

    public override void Build(Stage stage)
    {
        var grid = stage.Open("MoodTable").Find("People")!;
        MAvatarModel[] people = [SampleAvatars.Anouk, SampleAvatars.Tobias, SampleAvatars.Mirela, SampleAvatars.Deniz, SampleAvatars.Fox];
        var faces = new List<(MAvatarView View, AvatarAnimationStateTrigger Mood)>();
        foreach (var (row, person) in people.Index())
        {
            foreach (var (column, mood) in columns.Index())
            {
                var cell = stage.Host.Templates.Open("MoodCell", grid);
                // Row plus column gives neighbours different grounds: the cells at 0,1 and 1,0
                // share one, those at 0,0 and 0,1 don't.
                var view = Show(cell, person, ground: row + column);
                cell.Get<Button>()!.Clicked += () => view.PlayAnimation(mood);
                faces.Add((view, mood));
            }
        }
        stage.IsComplete = () => !faces.Exists(face => face.View.IsLoading);
        stage.Step("All moods", () => faces.ForEach(face =>
        {
            // Only the teleport column starts half a second after the others.
            var delay = face.Mood == AvatarAnimationStateTrigger.Teleport ? .5 : 0;
            // The enum's name is the trigger's name, so the two must stay equal.
            face.View.Delay(delay, () => face.View.Node.Get<Animator>()!.SetTrigger(face.Mood.ToString()));
        }));
    }
}
