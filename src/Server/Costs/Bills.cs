using System.Collections.Concurrent;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>The bill of each player, and of each address for those who have not signed in.</summary>
public sealed class Bills(ServerClock clock)
{
    const string kBearer = "Bearer ";
    const int kMostKnown = 100_000, kTidyAbove = 10_000;

    readonly ConcurrentDictionary<string, Bill> mBills = new();

    /// <summary>Whose the tokens are that have shown it; whoever comes with another counts among the strangers.</summary>
    readonly ConcurrentDictionary<string, string> mOwners = new();

    /// <param name="who">Id of a player, or the place of a caller.</param>
    public Bill Of(string who)
    {
        if (mBills.Count > kTidyAbove)
            foreach (var (id, bill) in mBills)
                if (bill.IsPaid) mBills.TryRemove(KeyValuePair.Create(id, bill));
        return mBills.GetOrAdd(who, _ => new Bill(clock));
    }

    public Bill Of(HttpContext call) => OfPlayer(call) ?? Of(Callers.PlaceOf(call.Connection.RemoteIpAddress));

    /// <summary>Null while it isn't known who calls.</summary>
    public Bill? OfPlayer(HttpContext call) => mOwners.TryGetValue(TokenOf(call), out string? player) ? Of(player) : null;

    /// <summary>The token has proved to be this player's.</summary>
    public void Know(string token, string player)
    {
        if (mOwners.TryAdd(token, player) && mOwners.Count > kMostKnown) mOwners.Clear();
    }

    public static string TokenOf(HttpContext call)
    {
        string header = call.Request.Headers.Authorization.ToString();
        return header.StartsWith(kBearer, StringComparison.Ordinal) ? header[kBearer.Length..] : "";
    }
}
