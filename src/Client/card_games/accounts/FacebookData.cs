namespace common.facebook.models;

/// <summary>A profile of the social network.</summary>
public sealed class FacebookData
{
    public string? user_id;
    public string? first_name;
    public string? last_name;
    public string? middle_name;
    public string? email;

    /// <summary>One capital letter; empty if the network doesn't say.</summary>
    public string? gender;

    /// <summary>Only friends who can be invited have one.</summary>
    public string? image_url;

    /// <summary>The player has ticked this friend in a list.</summary>
    public bool selected;

    public FacebookData() { }

    public FacebookData(string user_id, string first_name, string last_name, string middle_name, string email, string gender, string image_url)
    {
        this.user_id = user_id;
        this.first_name = first_name;
        this.last_name = last_name;
        this.middle_name = middle_name;
        this.email = email;
        this.gender = gender;
        this.image_url = image_url;
    }

    public string FullName => string.IsNullOrEmpty(middle_name) ? $"{first_name} {last_name}" : $"{first_name} {middle_name} {last_name}";

    public override string ToString() => $"[FacebookData: user_id={user_id}, first_name={first_name}, last_name={last_name}]";
}
