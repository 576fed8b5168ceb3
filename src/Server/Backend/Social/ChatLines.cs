using Protocol;

namespace Server;

/// <summary>Stores the last messages of every chat channel.</summary>
static class ChatLines
{
    const int kLinesKept = 100;

    public static IReadOnlyList<ChatLine> Of(StoreTransaction store, string channel) => store.Query(
        "SELECT number, message FROM chat_lines WHERE channel = $1 ORDER BY number", row =>
            new ChatLine(row.GetInt64(0), Read((byte[])row.GetValue(1))), channel);

    public static ChatLine Keep(StoreTransaction store, string channel, KeyValues message, string writer)
    {
        var encoded = new WireWriter();
        encoded.WriteObject(message);
        long number = store.Query("SELECT coalesce(max(number), 0) + 1 FROM chat_lines WHERE channel = $1", row => row.GetInt64(0), channel)[0];
        store.Write("chat_lines", ("channel", channel), ("number", number), ("sender", writer), ("message", encoded.Written.ToArray()));
        store.Execute("DELETE FROM chat_lines WHERE channel = $1 AND number <= $2", channel, number - kLinesKept);
        return new ChatLine(number, message);
    }

    /// <summary>
    /// Deletes old messages of a player until `bytes` bytes are freed, first from their longest conversations, so that all friends still find the latest
    /// messages. The player's last message in each channel stays, since the next one may be numbered after it. The deleted messages are
    /// noted in the transaction, since the running chats have to forget them, too.
    /// </summary>
    public static void Shorten(StoreTransaction store, string writer, long bytes)
    {
        // from_end is 1 for the player's last message in a channel.
        var deletable = store.Query("""
            WITH sent AS (SELECT channel, number, length(message) AS size, row_number() OVER (PARTITION BY channel ORDER BY number DESC) AS from_end
                FROM chat_lines WHERE sender = $1)
            SELECT channel, number, size FROM sent WHERE from_end > 1 ORDER BY from_end DESC, channel
            """, row => (Channel: row.GetString(0), Number: row.GetInt64(1), Size: row.GetInt64(2)), writer);
        long freed = 0;
        foreach (var (channel, number, size) in deletable)
        {
            if (freed >= bytes)
                return;
            store.Execute("DELETE FROM chat_lines WHERE channel = $1 AND number = $2", channel, number);
            store.Forgotten.Add((channel, number));
            freed += size + StoreTransaction.kBytesPerRow;
        }
    }

    static KeyValues Read(byte[] message) => new WireReader(message).ReadObject();
}
