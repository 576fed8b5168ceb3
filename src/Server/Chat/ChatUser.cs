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
    public HashSet<string> Followed { get; } = [];
    public RateLimit Messages { get; } = new();
}
