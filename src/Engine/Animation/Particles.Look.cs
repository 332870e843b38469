/*
 * Draws the living particles and measures how far they reach beyond the node. Draw goes through
 * them once for each picture, or once for the built-in shapes, and gathers their pieces in
 * sprites, which paints them in one call. Places, colours and sizes are worked out anew from each
 * particle's age, so drawing changes no particle. Measure has to follow each change of the
 * particles or the time, as Overflow only returns its last result.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Particles
{
    private const int LongestTrail = 32;

    private readonly SKPaint paint = new() { IsAntialias = true };
    private readonly Sprites sprites = new();
    private readonly List<PictureHold> pictures = [];
    private float overflow;

    protected internal override float Overflow => overflow;

    protected internal override void Draw(Painter painter)
    {
        if (count == 0)
            return;
        paint.BlendMode = Glows ? SKBlendMode.Screen : SKBlendMode.SrcOver;
        paint.ColorF = new(1, 1, 1, painter.Opacity);
        // Particles that stay behind keep canvas coordinates, so the node's own matrix must not
        // move them a second time.
        if (StaysBehind)
            painter.Canvas.SetMatrix(SKMatrix.CreateScale(painter.Density, painter.Density));
        if (Art.Count == 0)
        {
            DrawThose(0, painter, ParticleShapes.Picture);
            return;
        }
        // Holds are taken at the first drawing and stand in the order of Art, because a particle's
        // Picture is an index into both.
        while (pictures.Count < Art.Count)
            pictures.Add(Host.Pictures.Hold(Art[pictures.Count], this));
        for (var i = 0; i < pictures.Count; i++)
        {
            var held = pictures[i];
            // Asks for the scale that the largest piece needs: at density 2, pieces up to 16 and a
            // picture 64 wide, 2 * 16 / 64 = .5. A picture that isn't there yet is left out of
            // this frame.
            if (!held.IsMissing && held.At(painter.Density * PieceSize.Most / MathF.Max(held.Size.Width, held.Size.Height)) is { } picture)
                DrawThose(i, painter, picture);
        }
    }

    private void DrawThose(int which, Painter painter, SKImage picture)
    {
        sprites.Clear();
        for (var i = 0; i < count; i++)
        {
            if (living[i].Picture == which)
                AddWithTrail(living[i], picture);
        }
        sprites.Draw(painter.Canvas, picture, paint);
    }

    private void AddWithTrail(in Particle particle, SKImage picture)
    {
        var age = (float)(time - particle.Born);
        // A trail can't reach back beyond the birth.
        var tail = MathF.Min(Trail, age);
        if (tail > 0)
        {
            // Close enough for the single pictures to melt into one line.
            var way = particle.At(age, Gravity, Drag) - particle.At(age - tail, Gravity, Drag);
            // One piece for each fifth of the size: a way of 40 at size 10 gives 20 steps. They
            // are added from the far end on, with strengths from 1/21 to 20/21, so the particle
            // itself comes last and lies on top.
            var steps = Math.Clamp((int)(way.Length() / (particle.Size * .2f)), 1, LongestTrail);
            for (var i = steps; i > 0; i--)
                Add(particle, age - tail * i / steps, age, 1 - i / (steps + 1f), picture);
        }
        Add(particle, age, age, 1, picture);
    }

    /// <param name="then">The age at which it was at this place.</param>
    /// <param name="strength">Less towards the end of a trail.</param>
    private void Add(in Particle particle, float then, float age, float strength, SKImage picture)
    {
        // Growth and colour follow the present age even in the trail; only place and turn are
        // those of the earlier moment.
        var part = age / particle.Life;
        var at = particle.At(then, Gravity, Drag);
        var turn = particle.Turn + particle.Spin * then;
        // Must come before LooksAhead replaces the turn, so that paper flutters by its spin even
        // then.
        var face = Art.Count > 0 ? SKRect.Create(picture.Width, picture.Height) : ParticleShapes.PartOf(Shape, 2 * turn);
        if (LooksAhead && particle.SpeedAt(then, Gravity, Drag) is var ahead)
            turn = MathF.Atan2(ahead.Y, ahead.X) / Degree;
        var color = particle.Color.Times(Tint).Times(AgedTo(part));
        sprites.Add(face, at.X, at.Y, particle.Size * strength * (Growth?.At(part) ?? 1), turn, color.WithAlpha(color.Alpha * strength));
    }

    private SKColorF AgedTo(float part)
    {
        if (Aging.Count < 2)
            return Aging.Count == 1 ? Aging[0] : new(1, 1, 1);
        var place = Math.Clamp(part, 0, 1) * (Aging.Count - 1);
        // With three colours, part .75 gives place 1.5: halfway from the second to the third. The
        // limit keeps the next index in range when part is 1.
        var from = Math.Min((int)place, Aging.Count - 2);
        return Engine.Colors.Mix(Aging[from], Aging[from + 1], place - from);
    }

    /// <summary>Finds out how far the particles reach, for the groups that fade them.</summary>
    private void Measure()
    {
        Redraw();
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < count; i++)
        {
            var age = (float)(time - living[i].Born);
            var (head, tail, size) = (living[i].At(age, Gravity, Drag), living[i].At(MathF.Max(0, age - Trail), Gravity, Drag), new Vector2(living[i].Size));
            least = Vector2.Min(least, Vector2.Min(head, tail) - size);
            most = Vector2.Max(most, Vector2.Max(head, tail) + size);
        }
        overflow = 0;
        if (count == 0)
            return;
        if (StaysBehind)
        {
            var (a, b) = (Node.FromCanvas(least), Node.FromCanvas(most));
            // A turned node sees the canvas box at an angle, so all four corners are needed to
            // enclose it.
            var (c, d) = (Node.FromCanvas(new(least.X, most.Y)), Node.FromCanvas(new(most.X, least.Y)));
            (least, most) = (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        }
        // One number serves all four sides: in a node of 100 by 100, a reach from (-20, 10) to
        // (90, 130) gives (20, 30), and so 30.
        var beyond = Vector2.Max(-least, most - Node.Size);
        overflow = MathF.Max(0, MathF.Max(beyond.X, beyond.Y));
    }

    private void DropPictures()
    {
        foreach (var picture in pictures)
            picture.Dispose();
        pictures.Clear();
    }
}
