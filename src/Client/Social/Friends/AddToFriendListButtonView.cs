using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Asks everybody with whom I have just played to become my friend, in one tap.</summary>
public sealed class AddToFriendListButtonView : Component
{
    static readonly Lazy<Template> sButton = new(() => Content.Get<Template>("AddToFriendList")!);

    [Field] Button mButton = null!;
    [Field] Label mLabel = null!;

    List<VLUser> friends = [];
    string mWords = "";
    int mWaiting;
    bool mWasSent;

    /// <summary>Fills the place that it is given; null if there is nobody to ask.</summary>
    public static AddToFriendListButtonView? ShowForFriendIds(Node place, IEnumerable<string> friendIds, string term = "ADD TO FRIEND LIST")
    {
        if (!GameSettingsManager.ConfigDetails.AllowAddFriendInGame) return null;
        List<VLUser> users = [
            .. friendIds.Where(id => id.Length > 0 && Friendship.With(id) == PlayerAsFriendState.eAddFriend && !VLSDKManager.Instance.IsUserBlocked(id))
                .Select(id => new VLUser { playerId = id })];
        if (users.Count == 0) return null;
        var view = sButton.Value.Make(place).Get<AddToFriendListButtonView>()!;
        view.friends = users;
        view.mLabel.Term = term;
        view.mButton.Tapped += view.OnAddButtonTap;
        return view;
    }

    public void SetButtonColor(Color color) => mButton.Dye(color);

    void OnAddButtonTap()
    {
        (mWords, mWaiting, mWasSent) = (mLabel.Term, friends.Count, false);
        mButton.Interactable = false;
        mLabel.Term = "SENDING_REQUEST";
        QZ_SoundManager.Instance.PlayButtonClickClip();
        foreach (var friend in friends) Friendship.Ask(friend, EventLocation.Role_Reveal, OnRequestSent);
    }

    void OnRequestSent(PlayerAsFriendState state)
    {
        mWasSent |= state == PlayerAsFriendState.eRequestSent;
        if (--mWaiting > 0 && !mWasSent || !this.IsAlive()) return;
        // when nobody could be asked, he can try again
        mLabel.Term = mWasSent ? "REQUESTED" : mWords;
        mButton.Interactable = !mWasSent;
    }
}
