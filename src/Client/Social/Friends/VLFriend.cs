/*
 * Holds the data of another player or phone contact, and builds such objects from a contact, a
 * user or a player reference. VLFriendManager keeps one object per known friend and uses Clone to
 * bring it up to date, so that holders of the object see the new data.
 */
using Client;

namespace VelMora.Core.Models;

/// <summary>A friend of the player, a contact from the phone book, or another player in a list, such as one found by a search.</summary>
public class VLFriend : VLUser
{
    /// <summary>
    /// An unlisted or empty source counts as Ostra.
    /// </summary>
    public virtual VLFriendSource sourceType => source switch
    {
        "contact" => VLFriendSource.Contacts,
        "fb" => VLFriendSource.FB,
        "referrer" => VLFriendSource.Referrer,
        "referred" => VLFriendSource.Referred,
        _ => VLFriendSource.Ostra,
    };

    public override bool isInContacts => sourceType == VLFriendSource.Contacts || phoneNumber != "";
    public override bool CanAddAsFriend => CanAdd;

    /// <summary>Copies newer data of the same friend, but not the online status.</summary>
    public virtual void Clone(VLFriend other)
    {
        // The names are overwritten even if the new ones are empty, whereas source, sign-in time
        // and game details keep their old value if the new data has none. That is why
        // VLFriendManager.UpdateFriend puts the contact's name and number into the new data before
        // it calls this. The player's id isn't copied, since both objects must stand for the same
        // player.
        displayName = other.displayName;
        userName = other.userName;
        ContactName = other.ContactName;
        if (other.source != "")
            source = other.source;
        SetProfilePicUrl(other.picUrl);
        // The server's friend list doesn't contain this time.
        if (other.LastSignInTime > 0)
            LastSignInTime = other.LastSignInTime;
        SetPhoneNumber(other.phoneNumber);
        if (other.gameDetails is { } game)
            gameDetails = game;
        IsFriend = other.IsFriend;
    }

    public static VLFriend GetContactFriend(string displayName, string phoneNumber)
    {
        // The phone book's name serves as both names, and no player id is set, since the contact
        // may not be a player.
        var friend = new VLFriend { displayName = displayName, ContactName = displayName };
        friend.SetPhoneNumber(phoneNumber);
        friend.SetUpOnlineState();
        return friend;
    }

    public static VLFriend GetFriendFromUser(VLUser user)
    {
        // Takes over the friend state as it is, so the result is a friend only if the user was
        // one. Game details aren't set.
        var friend = new VLFriend
        {
            playerId = user.playerId,
            shortId = user.shortId,
            displayName = user.displayName,
            ContactName = user.ContactName,
            userName = user.userName,
            source = user.source,
            LastSignInTime = user.LastSignInTime,
            CurrFriendState = user.CurrFriendState,
            IsFriend = user.IsFriend,
        };
        friend.SetProfilePicUrl(user.picUrl);
        friend.SetPhoneNumber(user.phoneNumber);
        return friend;
    }

    public static VLFriend GetFriendFromPlayerReference(VLPlayerReference reference)
    {
        var friend = new VLFriend { playerId = reference.PlayerId, displayName = reference.DisplayName, userName = reference.UserName };
        friend.SetGameDetails(reference.PlayerGame);
        return friend;
    }
}
