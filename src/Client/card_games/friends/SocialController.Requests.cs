using cardGames.comm;
using cardGames.models;
using common;
using common.facebook.models;
using common.models;
using common.utils;
using Engine;

namespace cardGames.controllers;

// What friends have sent: gifts, which can be collected for a day, and invitations.
public sealed partial class SocialController
{
    private const int REQUEST_EXPIRE_MINUTES = 1_440;

    /// <summary>The requests with which the client is done, or busy. A list that was asked for before may still have them.</summary>
    private readonly HashSet<string> handled = [];

    public void CollectAllGiftsClicked(Action<bool> claim_done) => Collect([.. Model.App_Requests], claim_done);

    public void CollectGiftBonus(FBRequestData request, Action<bool> claim_done) => Collect([request], claim_done);

    /// <summary>Invitations come first, then the gifts.</summary>
    private void UserAppRequestCallback(List<FBRequestData> received)
    {
        var requests = received.FindAll(request => !handled.Contains(request.RequestId));
        TakeInvitations(requests);
        var gifts = TakeGifts(requests);
        Model.AwaitsAppRequests = false;
        Model.RemoveAllAppRequests();
        Model.AddAppRequest(gifts);
        Social_popup?.BuildAppRequestList();
    }

    /// <summary>Only the last invitation is reported. The first of the list stays on the network for a later poll.</summary>
    private void TakeInvitations(List<FBRequestData> requests)
    {
        var first = requests.FirstOrDefault();
        var invitations = ModelManager.Instance.GetUser() == null ? [] : requests.FindAll(request => request.Data.Text("type") == "I");
        if (invitations is not [.. var others, var reported])
            return;
        requests.RemoveAll(invitations.Contains);
        foreach (var other in others.Where(other => other != first))
            Delete(other);
        handled.Add(reported.RequestId);
        CardGamesCommManager.Instance.AddInvitedFriend(reported.Data.Int("userId"), (success, _) =>
        {
            if (success)
                Delete(reported);
            else
                handled.Remove(reported.RequestId);
        });
    }

    /// <summary>Returns one gift of each friend, and deletes what is too old.</summary>
    private List<FBRequestData> TakeGifts(List<FBRequestData> requests)
    {
        var gifts = new OrderedDictionary<string, FBRequestData>();
        foreach (var gift in requests.Where(request => request.Data.Text("type") == "G" && request.Sender_id != "").Reverse())
        {
            if (gifts.TryGetValue(gift.Sender_id, out var kept))
            {
                LoggerController.Write("Second gift from same Sender: " + gift.Sender_id);
                if (kept.Create_time >= gift.Create_time)
                {
                    Delete(gift);
                    continue;
                }
                LoggerController.Write("Consolidating gifts, from: " + gift.Sender_id);
                gifts[gift.Sender_id] = gift;
            }
            else if (!IsTooOld(gift))
            {
                gifts.Add(gift.Sender_id, gift);
            }
            else
            {
                LoggerController.Write("Removing expired gift, from sender: " + gift.Sender_id);
                Delete(gift);
            }
        }
        return [.. gifts.Values];
    }

    private bool IsTooOld(FBRequestData gift) => (Host.Time.Now.UtcDateTime - gift.Create_time).TotalMinutes > REQUEST_EXPIRE_MINUTES;

    /// <summary>A request that can't be deleted now is treated anew by the next poll.</summary>
    private void Delete(FBRequestData request)
    {
        handled.Add(request.RequestId);
        Facebook.DeleteAppRequest(request.RequestId, isDeleted =>
        {
            if (!isDeleted)
                handled.Remove(request.RequestId);
        });
    }

    /// <summary>The gifts stay on the network until they are paid, so that nothing is lost if the claim fails.</summary>
    /// <param name="claim_done">Runs once, with whether the gifts were paid.</param>
    private void Collect(List<FBRequestData> gifts, Action<bool> claim_done)
    {
        if (Gift_being_claimed)
        {
            claim_done(false);
            return;
        }
        // The list may be older than the last sleep of the machine. The next poll deletes what nobody is paid for any more.
        foreach (var old in gifts.FindAll(IsTooOld))
        {
            Model.RemoveAppRequest(old);
            gifts.Remove(old);
        }
        if (gifts.Count == 0)
        {
            Social_popup?.BuildAppRequestList();
            claim_done(false);
            return;
        }
        Gift_being_claimed = true;
        var askedIn = session;
        handled.UnionWith(gifts.Select(gift => gift.RequestId));
        gifts.ForEach(Model.RemoveAppRequest);
        List<string> senders = [.. gifts.Select(gift => gift.Sender_id)];
        // A friend may send another gift before the claim of his last one has been answered.
        var ids = string.Join(' ', gifts.Select(gift => gift.RequestId));
        BonusController.Instance.ClaimBonus(Bonus.BonusTypes.Gift, num_of_friends: senders.Count, senderIds: senders, occasion: ids, claimedDelegate: (success, _) =>
        {
            Gift_being_claimed = false;
            if (success)
            {
                gifts.ForEach(DeleteCollected);
            }
            else
            {
                handled.ExceptWith(gifts.Select(gift => gift.RequestId));
                WhileSignedIn(askedIn, () => Model.AddAppRequest(gifts));
            }
            Social_popup?.BuildAppRequestList();
            claim_done(success);
            if (success)
                WhileSignedIn(askedIn, () => OfferGiftsBack(senders));
        });
    }

    /// <summary>A gift that was paid never comes back, even if the network keeps it.</summary>
    private static void DeleteCollected(FBRequestData gift) => Facebook.DeleteAppRequest(gift.RequestId, callback: null);

    /// <summary>Opens the network's dialog once, while the player is still among his friends.</summary>
    private void OfferGiftsBack(List<string> senders)
    {
        var free = senders.FindAll(CanSendGift);
        if (Social_popup != null && free.Count > 0)
            SendGifts(free, RequestAppFriends);
    }
}
