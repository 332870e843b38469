using System.Globalization;
using Engine;
using SkiaSharp;

namespace Benchmarks;

/// <summary>Lays pictures of a game side by side on sheets, each with its time.</summary>
internal sealed class FilmSheets(string folder, string name) : IDisposable
{
    private const int Columns = 3;
    private const int Rows = 5;
    private const int Width = 480;
    private const int Height = 270;
    private const int Gap = 4;

    private readonly SKSurface sheet = SKSurface.Create(new SKImageInfo(Columns * (Width + Gap), Rows * (Height + Gap)));
    private readonly SKFont font = new(SKTypeface.Default, 18);
    private readonly SKPaint shade = new() { Color = SKColors.Black };
    private readonly SKPaint ink = new() { Color = SKColors.Yellow };
    private int count;
    private string file = "";

    public void Add(HeadlessHost host, double time)
    {
        var place = count % (Columns * Rows);
        var label = time.ToString("0.00", CultureInfo.InvariantCulture);
        if (place == 0)
        {
            Save();
            sheet.Canvas.Clear(SKColors.Magenta);
            file = Path.Combine(folder, $"{name}-{label}.jpg");
        }
        count++;
        var (x, y) = (place % Columns * (Width + Gap), place / Columns * (Height + Gap));
        using (var picture = host.Picture())
            sheet.Canvas.DrawImage(picture, SKRect.Create(x, y, Width, Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        sheet.Canvas.DrawRect(x, y, 70, 24, shade);
        sheet.Canvas.DrawText(label, x + 4, y + 18, SKTextAlign.Left, font, ink);
    }

    public void Dispose()
    {
        Save();
        sheet.Dispose();
        font.Dispose();
        shade.Dispose();
        ink.Dispose();
    }

    private void Save()
    {
        if (file == "")
            return;
        Directory.CreateDirectory(folder);
        var rows = (count - 1) % (Columns * Rows) / Columns + 1;
        using var picture = sheet.Snapshot(new(0, 0, Columns * (Width + Gap), rows * (Height + Gap)));
        using var data = picture.Encode(SKEncodedImageFormat.Jpeg, 85);
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }
}
