using common.facebook.models;
using Engine;

namespace cardGames.models;

/// <summary>The player's friends on the social network, and the gifts that wait for him there.</summary>
public sealed class SocialModel
{
    public event Action<string>? FBFriendsChanged;

    public event Action<string>? FBInvitableFriendsChanged;

    /// <summary>Raised with the number of waiting gifts, and with true if some were added.</summary>
    public event Action<int, bool>? AppRequestsChanged;

    /// <summary>The friends who play, and can be sent a gift now.</summary>
    public List<FacebookData> AppFriends
    {
        get;
        set
        {
            field = value;
            Host.Current.Raise(FBFriendsChanged, "");
        }
    } = [];

    /// <summary>They have been asked for, and no answer has come: an empty list says nothing yet.</summary>
    public bool AwaitsAppFriends { get; set; }

    /// <summary>The friends who don't play yet.</summary>
    public List<FacebookData> InvitableFriends
    {
        get;
        set
        {
            field = value;
            Host.Current.Raise(FBInvitableFriendsChanged, "");
        }
    } = [];

    /// <summary>The same for the gifts.</summary>
    public bool AwaitsAppRequests { get; set; }

    /// <summary>The gifts that can be collected.</summary>
    public List<FBRequestData> App_Requests { get; } = [];

    public void AddAppRequest(IEnumerable<FBRequestData> requests)
    {
        App_Requests.AddRange(requests);
        Host.Current.Raise(AppRequestsChanged, App_Requests.Count, true);
    }

    public void RemoveAppRequest(FBRequestData request)
    {
        App_Requests.Remove(request);
        Host.Current.Raise(AppRequestsChanged, App_Requests.Count, false);
    }

    public void RemoveAllAppRequests()
    {
        App_Requests.Clear();
        Host.Current.Raise(AppRequestsChanged, 0, false);
    }
}
