/*
 * Runs an action over the registered animators that are alive, reports what one throws to its host
 * so that the others still get their turn, and then drops the dead ones.
 */
namespace Engine;

internal sealed class Animators
{
    private readonly List<Animator> all = [];

    public void Add(Animator animator) => all.Add(animator);

    public void Step() => Each(static animator => animator.Step());

    public void ShowStarts() => Each(static animator => animator.ShowStart());

    private void Each(Action<Animator> action)
    {
        // Taken once, so animators added during the pass wait for the next one.
        var count = all.Count;
        for (var i = 0; i < count; i++)
        {
            if (!all[i].IsAlive())
                continue;
            try { action(all[i]); }
            catch (Exception e) { all[i].Host.Report(e, all[i], "a clip"); }
        }
        all.RemoveAll(static animator => !animator.IsAlive());
    }
}
