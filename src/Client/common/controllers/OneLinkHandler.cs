using platform;

namespace common;

public static class OneLinkHandler
{
    /// <summary>The bonus token of a deep link, or null with a line in the log.</summary>
    public static string? GetOneLinkBonusToken(object? sender, EventArgs? args)
    {
        if (args is not DeepLinkEventArgs link)
            return Fail("Failed to retrieve event args, event args are null");
        if (link.Status != DeepLinkStatus.Found)
            return Fail("Failed to get deep link params, event args status: " + link.Status);
        return link.HasData ? link.DeepLinkValue : Fail("Failed to get deep link parameters");
    }

    private static string? Fail(string reason)
    {
        LoggerController.Error(reason);
        return null;
    }
}
