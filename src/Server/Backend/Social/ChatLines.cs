using Protocol;

namespace Server;

/// <summary>The last lines of every chat channel.</summary>
static class ChatLines
{
    const int kKept = 100;

    public static IReadOnlyList<ChatLine> Of(StoreTransaction store, string channel) => store.Query(
        "SELECT number, message FROM chat_lines WHERE channel = $1 ORDER BY number", row =>
            new ChatLine(row.GetInt64(0), Read((byte[])row.GetValue(1))), channel);

    public static ChatLine Keep(StoreTransaction store, string channel, KeyValues message)
    {
        var writer = new WireWriter();
        writer.WriteObject(message);
        long number = store.Query("SELECT coalesce(max(number), 0) + 1 FROM chat_lines WHERE channel = $1", row => row.GetInt64(0), channel)[0];
        store.Execute("INSERT INTO chat_lines (channel, number, sender, message) VALUES ($1, $2, $3, $4)",
            channel, number, message.GetText(ChatCommands.SENDER) ?? "", writer.Written.ToArray());
        store.Execute("DELETE FROM chat_lines WHERE channel = $1 AND number <= $2", channel, number - kKept);
        return new ChatLine(number, message);
    }

    static KeyValues Read(byte[] message) => new WireReader(message).ReadObject();
}
