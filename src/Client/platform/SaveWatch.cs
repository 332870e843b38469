using Engine;

namespace platform;

/// <summary>
/// Tells the player why the server within his program can't save, such as a full disk. The game itself only hears that its requests fail, and
/// would blame his connection. He is told once, and again only if saving has worked in between.
/// </summary>
/// <param name="findError">Returns null while saving works.</param>
public sealed class SaveWatch(Func<string?> findError) : Component
{
    private bool hasTold;

    protected override void OnUpdate()
    {
        var error = findError();
        if (error == null)
            hasTold = false;
        // Two windows would take the keys from each other.
        if (error == null || hasTold || PlatformWindow.IsAnyOpen)
            return;
        hasTold = true;
        Host.Templates.Open<SaveWarning>(Node).Show(error);
    }
}
