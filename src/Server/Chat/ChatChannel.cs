using Protocol;

namespace Server.Chat;

/// <summary>A channel that somebody reads, with its last lines.</summary>
sealed class ChatChannel(string name)
{
    const int kKept = 100;

    readonly List<ChatLine> mLines = [];

    /// <summary>Kept already, but one before it is still on its way from the store.</summary>
    readonly Dictionary<long, ChatLine> mEarly = [];

    public string Name { get; } = name;
    public bool IsOfFriends { get; } = name.EndsWith(ChatCommands.FRIENDS_END, StringComparison.Ordinal);
    public List<ChatUser> Readers { get; } = [];

    /// <summary>What waits for the old lines; null when they are here.</summary>
    public List<Action>? Waiting { get; set; } = [];
    public long Last { get; private set; }

    /// <summary>Lines that the store has not taken yet: who said them, and under which key.</summary>
    public List<(string Sender, long Key)> Unkept { get; } = [];

    /// <summary>One of the game's own people is thinking of an answer.</summary>
    public bool IsAnswering { get; set; }
    public IEnumerable<ChatLine> Lines => mLines;

    public bool Has(string sender, long key) =>
        key != 0 && (Unkept.Contains((sender, key))
            || mLines.Any(line => line.Message.GetLong(ChatCommands.MESSAGE_KEY) == key && line.Message.GetText(ChatCommands.SENDER) == sender));

    public void Fill(IEnumerable<ChatLine> lines)
    {
        foreach (ChatLine line in lines) Append(line);
    }

    /// <summary>Gives the lines whose turn has come.</summary>
    public IEnumerable<ChatLine> Add(ChatLine line)
    {
        mEarly[line.Number] = line;
        while (mEarly.Remove(Last + 1, out ChatLine? next))
        {
            Append(next);
            yield return next;
        }
    }

    public void Forget(long number) => mLines.RemoveAll(line => line.Number == number);

    void Append(ChatLine line)
    {
        mLines.Add(line);
        if (mLines.Count > kKept) mLines.RemoveAt(0);
        Last = line.Number;
    }
}
