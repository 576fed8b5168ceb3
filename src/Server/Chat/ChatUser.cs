using Server.Rooms;

namespace Server.Chat;

/// <summary>A player who is signed in to the text chat.</summary>
sealed class ChatUser(Visitor visitor)
{
    public Visitor Visitor { get; } = visitor;
    public string Id { get; } = visitor.Account!.Id;

    /// <summary>Status as the client sends it; 0 if the player is offline.</summary>
    public int Status { get; set; }

    /// <summary>Data with which friends can join the player's room; empty if the player is in none.</summary>
    public string Text { get; set; } = "";

    /// <summary>True if the status has changed and hasn't been sent to friends yet. It is sent once per step, however often it changes.</summary>
    public bool HasNewStatus { get; set; }

    /// <summary>The player's friends and blocks. Both are empty until they have been read from the backend.</summary>
    public ChatTies Ties { get; set; } = new(new HashSet<string>(), new HashSet<string>());

    /// <summary>Number of times that the player's friends and blocks were requested from the backend.</summary>
    public int TiesRequested { get; set; }

    /// <summary>Number of the latest request for the player's friends and blocks that was answered.</summary>
    public int TiesAnswered { get; set; }

    /// <summary>Ids of the players and bots whose status the client wants to receive.</summary>
    public HashSet<string> Followed { get; } = [];
    public HashSet<ChatChannel> Channels { get; } = [];

    /// <summary>Limits the messages that the player sends to single players, such as invitations.</summary>
    public RateLimit PrivateMessages { get; } = new();

    /// <summary>Limits the messages that the player writes in channels.</summary>
    public RateLimit ChannelMessages { get; } = new();

    /// <summary>Limits the messages that the player gets from players who aren't friends.</summary>
    public RateLimit FromStrangers { get; } = new();

    /// <summary>Whether the player receives the status of another player or bot: only that of friends, and only if the client wants it.</summary>
    public bool SeesStatusOf(string id) => Followed.Contains(id) && Ties.Friends.Contains(id);
}
