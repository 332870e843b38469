namespace Engine;

/// <summary>
/// Makes what a control shows pale and grey, and gives it back its looks. Visual by visual, because a group would cost a
/// layer for each control; what somebody else changed meanwhile stays.
/// </summary>
internal sealed class Fading
{
    public const float Opacity = .45f;
    public const float Grey = .7f;

    private readonly List<(Visual Visual, float Before, float Faded)> faded = [];

    public void Show(Node node, bool isPale)
    {
        if (isPale == faded.Count > 0)
            return;
        if (isPale)
        {
            foreach (var visual in node.AllBelow<Visual>())
                Fade(visual);
            return;
        }
        foreach (var (visual, before, now) in faded)
        {
            if (visual.Opacity == now)
                visual.Opacity = before;
            if (visual is Picture { Grey: Grey } picture)
                picture.Grey = 0;
        }
        faded.Clear();
    }

    private void Fade(Visual visual)
    {
        faded.Add((visual, visual.Opacity, visual.Opacity * Opacity));
        visual.Opacity *= Opacity;
        if (visual is Picture { Grey: 0 } picture)
            picture.Grey = Grey;
    }
}
