namespace common.facebook.models;

/// <summary>A profile of the social network.</summary>
public sealed class FacebookData
{
    public string? first_name;
    public string? last_name;
}
