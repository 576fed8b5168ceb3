using Protocol.Rooms;
using QZ.UI;
using QZ_MiniTasks;

namespace Client;

/// <summary>The friends with whom the player was last in a room of their own. When they have gone apart he can call all of them again.</summary>
public sealed class LastParty
{
    const int kNamed = 2;

    static readonly PlayerOwned<LastParty?> sLast = new();

    readonly HashSet<string> mPeople;
    readonly GameMode mMode = Game.Mode;
    readonly GameMap mMap = Game.Map;
    readonly string mEventId = Game.GameEventId;
    bool mIsApart, mIsTold;

    LastParty(IEnumerable<IPlayer> people) => mPeople = [.. people.Select(player => player.Id)];

    static GameManager Game => GameManager.GetInstance();

    List<VLFriend> Friends => VLFriendManager.Instance.OstraFriends?.FindAll(friend => mPeople.Contains(friend.playerId)) ?? [];

    /// <summary>Whom he can call, by name; nothing if there is nobody.</summary>
    public static string Names
    {
        get
        {
            if (sLast.Value is not { mIsApart: true, Friends: var friends }) return "";
            var names = friends.Take(kNamed).Select(friend => Label.Escape(friend.displayName));
            return string.Join(", ", friends.Count > kNamed ? names.Append($"+{friends.Count - kNamed}") : names);
        }
    }

    /// <summary>A match begins.</summary>
    public static void Remember(IEnumerable<IPlayer>? people)
    {
        if (!Game.IsPublic()) sLast.Value = new(people ?? []);
    }

    /// <summary>The player is at home, and so no more in their room.</summary>
    public static void GoApart()
    {
        if (sLast.Value is { } last) last.mIsApart = true;
    }

    /// <summary>Once, when nothing else wants to be read.</summary>
    public static void TellThatItIsOver()
    {
        if (sLast.Value is not { mIsApart: true, mIsTold: false } last) return;
        last.mIsTold = true;
        if (Names is { Length: > 0 } names) ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("PARTY_IS_OVER", names));
    }

    /// <summary>Opens a room for what they played, and sends for each of them.</summary>
    public static void CallAgain()
    {
        if (sLast.Value is not { Friends: var friends } last) return;
        // a room that did not open must not leave the next one, maybe among strangers, with their invitations
        _ = new RoomAnswer(Invite, refused: () => { });
        Game.SFS.HostGame(last.mMode, last.mMap, last.mEventId);

        void Invite()
        {
            var link = Game.GetMatchRequestDeeplinkData();
            link.SenderId = VLSDKManager.PlayerId;
            foreach (var friend in friends) RoomInvitation.Send(friend, link, _ => { });
        }
    }
}
