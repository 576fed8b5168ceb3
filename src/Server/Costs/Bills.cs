using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>Keeps the <see cref="Bill"/> of each player and household, which records what their requests have lately cost the server.</summary>
public sealed class Bills(ServerClock clock)
{
    const string kBearer = "Bearer ";
    const int kMaxKnownTokens = 100_000, kMinCleanupThreshold = 10_000;

    readonly ConcurrentDictionary<string, Bill> mBills = new();

    /// <summary>
    /// Bills without debt that were removed from <see cref="mBills"/>, but that an open connection may still use. They are reused, so that no player has two
    /// bills.
    /// </summary>
    readonly ConcurrentDictionary<string, WeakReference<Bill>> mPaid = new();

    /// <summary>Players by the session tokens that have proved to be theirs. Calls with any other token are charged to their connection.</summary>
    readonly ConcurrentDictionary<string, string> mOwners = new();

    int mCleanupThreshold = kMinCleanupThreshold;

    /// <param name="who">Id of a player, or the key of a household (see <see cref="Callers"/>).</param>
    public Bill Of(string who)
    {
        if (mBills.TryGetValue(who, out Bill? known)) return known;
        if (mBills.Count > mCleanupThreshold) RemovePaid();
        return mBills.GetOrAdd(who, FindPaidOrCreate);
    }

    Bill FindPaidOrCreate(string who) => mPaid.TryGetValue(who, out var paid) && paid.TryGetTarget(out Bill? stillUsed) ? stillUsed : new Bill(clock);

    /// <summary>Creates the bill for a new connection.</summary>
    public Bill OfNewcomer(EndPoint? caller) => new(clock, household: Of(Callers.HouseholdOf(caller)));

    /// <summary>Creates the bill for a new connection and attaches it. Calls whose player isn't known yet are charged to this bill.</summary>
    public Bill OpenFor(ConnectionContext connection)
    {
        Bill bill = OfNewcomer(connection.RemoteEndPoint);
        connection.Items[typeof(Bill)] = bill;
        return bill;
    }

    /// <summary>The bill of the player who makes the call or, if the player isn't known yet, of the connection.</summary>
    public Bill Of(HttpContext call)
    {
        if (mOwners.TryGetValue(TokenOf(call), out string? player)) return Of(player);
        return (Bill)call.Features.GetRequiredFeature<IConnectionItemsFeature>().Items[typeof(Bill)]!;
    }

    /// <summary>Notes that the token has proved to be this player's.</summary>
    public void NoteOwner(string token, string player)
    {
        // Forgotten tokens are noted again with the next call of their player.
        if (mOwners.TryAdd(token, player) && mOwners.Count > kMaxKnownTokens) mOwners.Clear();
    }

    /// <summary>Removes paid bills, and delays the next cleanup until there are at least twice as many.</summary>
    void RemovePaid()
    {
        foreach (var (id, paid) in mPaid)
            if (!paid.TryGetTarget(out _)) mPaid.TryRemove(id, out _);
        foreach (var (id, bill) in mBills)
        {
            if (!bill.IsPaid) continue;
            // Comes first, so that a call in between finds this bill instead of getting a second one.
            mPaid[id] = new WeakReference<Bill>(bill);
            mBills.TryRemove(KeyValuePair.Create(id, bill));
        }
        mCleanupThreshold = Math.Max(kMinCleanupThreshold, 2 * mBills.Count);
    }

    public static string TokenOf(HttpContext call)
    {
        string header = call.Request.Headers.Authorization.ToString();
        return header.StartsWith(kBearer, StringComparison.Ordinal) ? header[kBearer.Length..] : "";
    }
}
