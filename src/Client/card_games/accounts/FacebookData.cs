namespace common.facebook.models;

/// <summary>A profile of the social network.</summary>
public sealed class FacebookData
{
    public string? user_id;
    public string? first_name;
    public string? last_name;
    public string? middle_name;
    public string? email;
    public string? gender;
}
