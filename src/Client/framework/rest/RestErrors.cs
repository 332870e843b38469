namespace common.comm;

/// <summary>The error numbers that concern the player's session and not the single request.</summary>
public static class RestErrors
{
    public const int DuplicateLogin = 801;
    public const int DuplicateMessage = 802;
    public const int UserBanned = 803;
    public const int Maintenance = 5002;
    public const int DuplicateCommand = 10101;

    public static bool ConcernsSession(int error) => error is DuplicateLogin or DuplicateMessage or UserBanned or Maintenance or DuplicateCommand;
}
