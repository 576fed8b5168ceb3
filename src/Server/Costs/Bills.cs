using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>The bill of each player, and of each connection of which it isn't known yet whose it is.</summary>
public sealed class Bills(ServerClock clock)
{
    const string kBearer = "Bearer ";
    const int kMostKnown = 100_000, kTidyAbove = 10_000;

    readonly ConcurrentDictionary<string, Bill> mBills = new();

    /// <summary>Paid ones that somebody's open line may still hold: he must not get a second one.</summary>
    readonly ConcurrentDictionary<string, WeakReference<Bill>> mPaid = new();

    /// <summary>Whose the tokens are that have shown it; whoever comes with another counts among the strangers.</summary>
    readonly ConcurrentDictionary<string, string> mOwners = new();

    int mTidyAbove = kTidyAbove;

    /// <param name="who">Id of a player, or the place of callers.</param>
    public Bill Of(string who)
    {
        if (mBills.TryGetValue(who, out Bill? known)) return known;
        if (mBills.Count > mTidyAbove) Tidy();
        return mBills.GetOrAdd(who, _ => mPaid.TryGetValue(who, out var paid) && paid.TryGetTarget(out Bill? held) ? held : new Bill(clock));
    }

    /// <summary>Of a new connection.</summary>
    public Bill OfNewcomer(EndPoint? caller) => new(clock, household: Of(Callers.PlaceOf(caller)));

    /// <summary>Gives a connection a bill for its calls until they tell who makes them.</summary>
    public Bill Welcome(ConnectionContext connection)
    {
        Bill bill = OfNewcomer(connection.RemoteEndPoint);
        connection.Items[typeof(Bill)] = bill;
        return bill;
    }

    public Bill Of(HttpContext call) => mOwners.TryGetValue(TokenOf(call), out string? player) ? Of(player)
        : (Bill)call.Features.GetRequiredFeature<IConnectionItemsFeature>().Items[typeof(Bill)]!;

    /// <summary>The token has proved to be this player's.</summary>
    public void Know(string token, string player)
    {
        if (mOwners.TryAdd(token, player) && mOwners.Count > kMostKnown) mOwners.Clear();
    }

    /// <summary>When all of many owe something it would find nothing: it looks again when they have doubled.</summary>
    void Tidy()
    {
        foreach (var (id, paid) in mPaid)
            if (!paid.TryGetTarget(out _)) mPaid.TryRemove(id, out _);
        foreach (var (id, bill) in mBills)
        {
            if (!bill.IsPaid) continue;
            mPaid[id] = new WeakReference<Bill>(bill);
            mBills.TryRemove(KeyValuePair.Create(id, bill));
        }
        mTidyAbove = Math.Max(kTidyAbove, 2 * mBills.Count);
    }

    public static string TokenOf(HttpContext call)
    {
        string header = call.Request.Headers.Authorization.ToString();
        return header.StartsWith(kBearer, StringComparison.Ordinal) ? header[kBearer.Length..] : "";
    }
}
