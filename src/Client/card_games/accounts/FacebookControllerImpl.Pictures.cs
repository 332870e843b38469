/*
 * Loads profile pictures over the network and keeps them in memory. The player's own picture has a
 * single slot, chosen by comparing with m_user_id, which is set and the slot emptied when a
 * profile has been read. Other players' pictures share a dictionary of limited size. ReadPicture
 * turns each answer into a picture or the default one. Pictures of invitable friends are looked up
 * in that dictionary but not added to it.
 */
using platform;

namespace common.facebook;

// Profile pictures and their caches.
public sealed partial class FacebookControllerImpl
{
    private const int OPPO_CACHE_SIZE = 50;

    /// <summary>The network sends a picture of a few pixels for people who have none.</summary>
    private const int LeastPictureWidth = 9;

    private readonly OrderedDictionary<string, SocialPicture> m_oppo_avatar_image_cache = [];
    private SocialPicture? m_user_avatar_image_cache;
    private string? m_user_id;

    public override void GetUserPicture(string user_id, int width, int height, bool useCache, UserPicCallback callback)
    {
        if ((user_id == m_user_id ? m_user_avatar_image_cache : m_oppo_avatar_image_cache.GetValueOrDefault(user_id)) is { } cached)
        {
            callback(cached);
            return;
        }
        // The id comes with another player's avatar, and the request goes out with this player's access.
        Network.Graph($"{Uri.EscapeDataString(user_id)}/picture?height={height}&width={width}", HttpMethod.Get, result =>
        {
            var picture = ReadPicture(user_id, result);
            // The default picture isn't kept, so a failed load is tried again at the next request.
            if (useCache && picture != SocialPicture.Default)
                Keep(user_id, picture);
            callback(picture);
        });
    }

    public override void GetInviteFriendPicture(string friend_id, string imageUrl, UserPicCallback callback)
    {
        if (m_oppo_avatar_image_cache.TryGetValue(friend_id, out var cached))
        {
            LoggerController.Write("Got image from cache " + friend_id);
            callback(cached);
        }
        else if (Network.IsLoggedIn)
        {
            Network.Graph(imageUrl, HttpMethod.Get, result => callback(ReadPicture(friend_id, result)));
        }
    }

    private static SocialPicture ReadPicture(string userId, SocialResult? result)
    {
        // A missing texture fails this pattern too. A width of 8 gives the default picture, a
        // width of 9 is accepted.
        if (result is { Error: "", Texture.Width: >= LeastPictureWidth })
            return new(result.Texture);
        var reason = result is { Error: not "" } ? "Error: " + result.Error : "Using default image.";
        LoggerController.Write($"Cannot load facebook image for user {userId}. {reason}");
        return SocialPicture.Default;
    }

    private void Keep(string userId, SocialPicture picture)
    {
        // Until a profile has been read m_user_id is null, and any picture goes to the dictionary.
        if (userId == m_user_id)
        {
            m_user_avatar_image_cache = picture;
            return;
        }
        // Replacing a picture leaves its key at its old place in the order. The 51st key pushes
        // out the one at index 0, which was added first, however recently it was used.
        m_oppo_avatar_image_cache[userId] = picture;
        if (m_oppo_avatar_image_cache.Count > OPPO_CACHE_SIZE)
            m_oppo_avatar_image_cache.RemoveAt(0);
    }
}
