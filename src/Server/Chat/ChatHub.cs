using Protocol;
using Server.Rooms;

namespace Server.Chat;

/// <summary>Knows who is there, tells it to those who follow them, and carries messages from one player to another.</summary>
public sealed class ChatHub(RoomWorld world)
{
    const int kLongestText = 1000;
    const int kMostFollowed = 1000;

    readonly Dictionary<string, ChatUser> mUsers = [];

    /// <summary>A player came in; an older connection of his ends without a word to the others.</summary>
    public void Welcome(Visitor visitor, KeyValues login)
    {
        string id = visitor.Account!.Id;
        if (mUsers.Remove(id, out ChatUser? old)) old.Visitor.Link.Close("Signed in elsewhere");
        var user = new ChatUser(visitor) { Status = login.GetInt(ChatCommands.STATUS_CODE), Text = Cut(login.GetText(ChatCommands.STATUS_TEXT)) };
        mUsers[id] = user;
        TellFollowers(user);
    }

    public void Receive(Visitor visitor, string command, KeyValues data)
    {
        if (!mUsers.TryGetValue(visitor.Account!.Id, out ChatUser? user) || user.Visitor != visitor) return;
        switch (command)
        {
            case ChatCommands.STATUS:
                user.Status = data.GetInt(ChatCommands.STATUS_CODE);
                user.Text = Cut(data.GetText(ChatCommands.STATUS_TEXT));
                TellFollowers(user);
                break;
            case ChatCommands.FOLLOW: Follow(user, data.GetTexts(ChatCommands.PLAYER_IDS) ?? []); break;
            case ChatCommands.UNFOLLOW: user.Followed.ExceptWith(data.GetTexts(ChatCommands.PLAYER_IDS) ?? []); break;
            case ChatCommands.PRIVATE: Deliver(user, data); break;
        }
    }

    public void Gone(Visitor visitor)
    {
        if (visitor.Account is not { } account || !mUsers.TryGetValue(account.Id, out ChatUser? user) || user.Visitor != visitor) return;
        mUsers.Remove(account.Id);
        user.Status = 0;
        user.Text = "";
        TellFollowers(user);
    }

    void Follow(ChatUser user, string[] ids)
    {
        foreach (string id in ids)
        {
            if (user.Followed.Count >= kMostFollowed) return;
            user.Followed.Add(id);
            if (mUsers.TryGetValue(id, out ChatUser? friend)) Tell(user, friend);
        }
    }

    void Deliver(ChatUser from, KeyValues data)
    {
        if (!from.Messages.Allows(world.Now, world.Lobby.Chat.PerMinute * 3, 60) || data.GetObject(ChatCommands.MESSAGE) is not { } message) return;
        if (!mUsers.TryGetValue(data.GetText(ChatCommands.PLAYER_ID) ?? "", out ChatUser? to)) return;
        // Who sent it, the connection knows, whatever the message says.
        message.PutUtf("sid", from.Id);
        to.Visitor.Send(ChatCommands.PRIVATE, new KeyValues(2).PutUtf(ChatCommands.PLAYER_ID, from.Id).PutObject(ChatCommands.MESSAGE, message));
    }

    void TellFollowers(ChatUser user)
    {
        foreach (ChatUser other in mUsers.Values)
            if (other.Followed.Contains(user.Id)) Tell(other, user);
    }

    static void Tell(ChatUser reader, ChatUser about) => reader.Visitor.Send(ChatCommands.STATUS, new KeyValues(3)
        .PutUtf(ChatCommands.PLAYER_ID, about.Id).PutInt(ChatCommands.STATUS_CODE, about.Status).PutUtf(ChatCommands.STATUS_TEXT, about.Text));

    static string Cut(string? text) => text is null ? "" : text.Length > kLongestText ? text[..kLongestText] : text;
}
