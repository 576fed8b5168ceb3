using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Button that sends friend requests to several players at once.</summary>
public sealed class AddToFriendListButtonView : Component
{
    static readonly Lazy<Template> sButton = new(() => Content.Get<Template>("AddToFriendList")!);

    [Field] Button mButton = null!;
    [Field] Label mLabel = null!;

    /// <summary>Players who receive a request.</summary>
    List<VLUser> friends = [];
    string mTerm = "";
    int mPendingCount;
    bool mWasSent;

    /// <summary>
    /// Adds a button to <paramref name="parent"/> that sends friend requests to these players. Returns null if the settings forbid it, or if none of them can
    /// be asked.
    /// </summary>
    public static AddToFriendListButtonView? ShowForFriendIds(Node parent, IEnumerable<string> friendIds, string term = "ADD TO FRIEND LIST")
    {
        if (!GameSettingsManager.ConfigDetails.AllowAddFriendInGame) return null;
        List<VLUser> users = [.. friendIds.Where(CanAdd).Select(id => new VLUser { playerId = id })];
        if (users.Count == 0) return null;
        var view = sButton.Value.Make(parent).Get<AddToFriendListButtonView>()!;
        view.friends = users;
        view.mLabel.Term = term;
        view.mButton.Tapped += view.OnAddButtonTap;
        return view;
    }

    static bool CanAdd(string id) =>
        id.Length > 0 && Friendship.StateWith(id) == PlayerAsFriendState.eAddFriend && !VLSDKManager.Instance.IsUserBlocked(id);

    public void SetButtonColor(Color color) => mButton.Dye(color);

    void OnAddButtonTap()
    {
        mTerm = mLabel.Term;
        mPendingCount = friends.Count;
        mWasSent = false;
        mButton.Interactable = false;
        mLabel.Term = "SENDING_REQUEST";
        QZ_SoundManager.Instance.PlayButtonClickClip();
        foreach (var friend in friends) Friendship.SendRequest(friend, EventLocation.Role_Reveal, OnRequestSent);
    }

    void OnRequestSent(PlayerAsFriendState state)
    {
        mWasSent |= state == PlayerAsFriendState.eRequestSent;
        mPendingCount--;
        bool isUndecided = mPendingCount > 0 && !mWasSent;
        if (isUndecided || !this.IsAlive()) return;
        // If all requests have failed, the player can try again.
        mLabel.Term = mWasSent ? "REQUESTED" : mTerm;
        mButton.Interactable = !mWasSent;
    }
}
