using System.Net;
using System.Net.Sockets;
using Grpc.Core;

namespace Server;

/// <summary>Counts and limits the open connections of each household, so that none can use up the server's connections.</summary>
public sealed class Callers
{
    /// <summary>
    /// Connections that one household can have open at a time on one port. A client opens up to three (game, chat and voice), and a whole school may share
    /// one address.
    /// </summary>
    const int kMaxConnections = 400;

    readonly Lock mGate = new();
    readonly Dictionary<string, int> mOpen = [];

    /// <summary>Length of the IPv6 prefix that all addresses of a household have in common, in bytes.</summary>
    const int kHouseholdBytes = 7;

    /// <summary>Length in bytes of the IPv6 prefix that neighbouring households, or all addresses of a rented server, have in common.</summary>
    const int kNetworkBytes = 6;

    /// <summary>
    /// Key of the caller's household: its IPv4 address or, since a household has a whole range of IPv6 addresses, their common prefix.
    /// </summary>
    public static string HouseholdOf(IPAddress? caller) => NetworkOf(caller, kHouseholdBytes);

    public static string HouseholdOf(EndPoint? caller) => HouseholdOf((caller as IPEndPoint)?.Address);

    public static string HouseholdOf(ServerCallContext call) => HouseholdOf(call.GetHttpContext().Connection.RemoteIpAddress);

    /// <summary>Key of the larger network around the caller's household. For an IPv4 address it is the same as the household's.</summary>
    public static string NetworkAround(ServerCallContext call) => NetworkOf(call.GetHttpContext().Connection.RemoteIpAddress, kNetworkBytes);

    static string NetworkOf(IPAddress? caller, int bytes)
    {
        IPAddress address = caller ?? IPAddress.None;
        bool isIPv4 = address.IsIPv4MappedToIPv6 || address.AddressFamily == AddressFamily.InterNetwork;
        return isIPv4 ? address.MapToIPv4().ToString() : Convert.ToHexString(address.GetAddressBytes()[..bytes]);
    }

    /// <summary>
    /// Counts a new connection. Returns null if the household has too many, otherwise an object to dispose exactly once when the connection ends.
    /// </summary>
    public IDisposable? Admit(EndPoint? caller)
    {
        string household = HouseholdOf(caller);
        lock (mGate)
        {
            int open = mOpen.GetValueOrDefault(household);
            if (open >= kMaxConnections) return null;
            mOpen[household] = open + 1;
        }
        return new Connection(this, household);
    }

    void Leave(string household)
    {
        lock (mGate)
        {
            mOpen[household]--;
            if (mOpen[household] == 0) mOpen.Remove(household);
        }
    }

    sealed class Connection(Callers callers, string household) : IDisposable
    {
        public void Dispose() => callers.Leave(household);
    }
}
