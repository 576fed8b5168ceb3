using System.Collections.Concurrent;
using System.Threading.Channels;
using Api;

namespace Server;

/// <summary>The lines on which players hear what friends send them. Who has none open misses it.</summary>
public sealed class PushLines
{
    const int kMostWaiting = 20;

    readonly ConcurrentDictionary<string, Channel<Push>> _open = new();

    public PushLines(AccountStore store)
    {
        store.Pushed += (playerId, push) =>
        {
            if (_open.TryGetValue(playerId, out var line))
                line.Writer.TryWrite(push);
        };
        // whoever is signed in now has yet to open his
        store.SignedInOnlyOn += (playerId, _) =>
        {
            if (_open.TryRemove(playerId, out var line))
                line.Writer.TryComplete();
        };
    }

    /// <summary>Takes the place of an older line of the same player.</summary>
    public Channel<Push> Open(string playerId)
    {
        var line = Channel.CreateBounded<Push>(new BoundedChannelOptions(kMostWaiting) { FullMode = BoundedChannelFullMode.DropOldest });
        _open.AddOrUpdate(playerId, line, (_, older) =>
        {
            older.Writer.TryComplete();
            return line;
        });
        return line;
    }

    public void Close(string playerId, Channel<Push> line) => _open.TryRemove(KeyValuePair.Create(playerId, line));
}
