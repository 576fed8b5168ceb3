using Protocol;

namespace Server.Chat;

/// <summary>An open chat channel, with its readers and last messages.</summary>
sealed class ChatChannel(string name)
{
    const int kLinesKept = 100;

    readonly List<ChatLine> mLines = [];

    /// <summary>Saved messages that can't be shown yet because an earlier one hasn't arrived, by number.</summary>
    readonly Dictionary<long, ChatLine> mWaitingForEarlier = [];

    /// <summary>Actions that wait until the old messages are loaded.</summary>
    readonly List<Action> mWaitingForLoad = [];
    bool mIsLoaded;

    public string Name { get; } = name;
    public bool IsOfFriends { get; } = name.EndsWith(ChatCommands.FRIENDS_END, StringComparison.Ordinal);
    public List<ChatUser> Readers { get; } = [];

    /// <summary>Number of the last message.</summary>
    public long Last { get; private set; }

    /// <summary>Messages that aren't saved yet: their senders, and the keys that the clients have given them.</summary>
    public List<(string Sender, long Key)> UnsavedLines { get; } = [];

    /// <summary>True while a bot is about to answer here.</summary>
    public bool IsAnswering { get; set; }
    public IEnumerable<ChatLine> Lines => mLines;

    /// <summary>Whether the sender's message with this key has already arrived. A key of 0 means that the client has given none.</summary>
    public bool Has(string sender, long key)
    {
        if (key == 0) return false;
        return UnsavedLines.Contains((sender, key)) || mLines.Exists(IsSame);

        bool IsSame(ChatLine line) => line.Message.GetLong(ChatCommands.MESSAGE_KEY) == key && line.Message.GetText(ChatCommands.SENDER) == sender;
    }

    /// <summary>Runs an action as soon as the old messages are loaded, or at once if they are.</summary>
    public void WhenLoaded(Action action)
    {
        if (mIsLoaded) action();
        else mWaitingForLoad.Add(action);
    }

    /// <summary>Adds the old messages, and runs the actions that have waited for them.</summary>
    public void FinishLoading(IEnumerable<ChatLine> lines)
    {
        foreach (ChatLine line in lines) Append(line);
        mIsLoaded = true;
        mWaitingForLoad.ForEach(action => action());
        mWaitingForLoad.Clear();
    }

    /// <summary>Adds a saved message. Returns the messages that can be shown now, in their order: none while an earlier one is missing.</summary>
    public List<ChatLine> Add(ChatLine line)
    {
        mWaitingForEarlier[line.Number] = line;
        List<ChatLine> shown = [];
        while (mWaitingForEarlier.Remove(Last + 1, out ChatLine? next))
        {
            Append(next);
            shown.Add(next);
        }
        return shown;
    }

    public void Forget(long number) => mLines.RemoveAll(line => line.Number == number);

    void Append(ChatLine line)
    {
        mLines.Add(line);
        if (mLines.Count > kLinesKept) mLines.RemoveAt(0);
        Last = line.Number;
    }
}
