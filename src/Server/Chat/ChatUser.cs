using Server.Rooms;

namespace Server.Chat;

/// <summary>A player who is signed in to the text chat.</summary>
sealed class ChatUser(Visitor visitor)
{
    public Visitor Visitor { get; } = visitor;
    public string Id { get; } = visitor.Account!.Id;

    /// <summary>As his program gives it; 0 = not there.</summary>
    public int Status { get; set; }

    /// <summary>How friends can join him, when they can.</summary>
    public string Text { get; set; } = "";

    /// <summary>His friends have not heard of it yet: they do so once a step, however often he changes it.</summary>
    public bool HasNews { get; set; }

    /// <summary>Nobody's friend until the accounts have answered.</summary>
    public ChatTies Ties { get; set; } = new(new HashSet<string>(), new HashSet<string>());

    /// <summary>How often the accounts have been asked for them, and which of these questions they have answered last.</summary>
    public int TiesAsked { get; set; }
    public int TiesHeard { get; set; }
    public HashSet<string> Followed { get; } = [];
    public HashSet<ChatChannel> Channels { get; } = [];
    public RateLimit Messages { get; } = new();
    public RateLimit Lines { get; } = new();

    /// <summary>What he is told by players who are not his friends.</summary>
    public RateLimit FromStrangers { get; } = new();
}
