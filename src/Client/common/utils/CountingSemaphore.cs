namespace common.utils;

/// <summary>Calls an action when a number of steps have all reported their end.</summary>
public sealed class CountingSemaphore(int totalPermits, Action? onRelease)
{
    private int counter;

    public void Post()
    {
        if (++counter == totalPermits)
            onRelease?.Invoke();
    }
}
