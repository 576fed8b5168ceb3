using System.Collections.Concurrent;
using System.Threading.Channels;
using Api;

namespace Server;

/// <summary>The connections on which players receive pushes from others. A player without one misses them.</summary>
public sealed class PushConnections
{
    const int kMostWaiting = 20;

    readonly ConcurrentDictionary<string, Channel<Push>> _open = new();

    public PushConnections(AccountStore store)
    {
        store.Pushed += (playerId, push) =>
        {
            if (_open.TryGetValue(playerId, out var queue))
                queue.Writer.TryWrite(push);
        };
        // A sign-in on another device, or the erasure of the account, has ended the player's session. An open connection belongs to that session, since the
        // player hasn't had time to open a new one.
        store.SignedInOnlyOn += (playerId, _) =>
        {
            if (_open.TryRemove(playerId, out var queue))
                queue.Writer.TryComplete();
        };
    }

    /// <summary>Opens a player's queue of pushes. An older one of the same player ends.</summary>
    public Channel<Push> Open(string playerId)
    {
        var queue = Channel.CreateBounded<Push>(new BoundedChannelOptions(kMostWaiting) { FullMode = BoundedChannelFullMode.DropOldest });
        _open.AddOrUpdate(playerId, queue, (_, older) =>
        {
            older.Writer.TryComplete();
            return queue;
        });
        return queue;
    }

    /// <summary>Removes a queue, unless a newer one of the same player has already replaced it.</summary>
    public void Close(string playerId, Channel<Push> queue) => _open.TryRemove(KeyValuePair.Create(playerId, queue));
}
