using System.Net;
using Grpc.Core;

namespace Server;

/// <summary>Counts the open connections of each address: one program must not take the room of all others.</summary>
public sealed class Callers
{
    /// <summary>A game has three, and a whole school may share one address.</summary>
    const int kMost = 400;

    readonly Lock mGate = new();
    readonly Dictionary<string, int> mOpen = [];

    /// <summary>Bytes of a new address that all networks of a household share, and all households of a street or a hired machine.</summary>
    const int kHousehold = 7, kStreet = 6;

    /// <summary>A line has one old address, but whole ranges of the new ones.</summary>
    public static string PlaceOf(IPAddress? caller) => NetworkOf(caller, kHousehold);

    public static string PlaceOf(EndPoint? caller) => PlaceOf((caller as IPEndPoint)?.Address);

    public static string PlaceOf(ServerCallContext call) => PlaceOf(call.GetHttpContext().Connection.RemoteIpAddress);

    /// <summary>For an old address that is the place itself.</summary>
    public static string SurroundingsOf(ServerCallContext call) => NetworkOf(call.GetHttpContext().Connection.RemoteIpAddress, kStreet);

    static string NetworkOf(IPAddress? caller, int bytes)
    {
        IPAddress address = caller ?? IPAddress.None;
        return address.IsIPv4MappedToIPv6 || address.GetAddressBytes() is { Length: 4 } ? address.MapToIPv4().ToString()
            : Convert.ToHexString(address.GetAddressBytes()[..bytes]);
    }

    /// <summary>Null when there are enough from that address already; else to be disposed of once, when the connection is over.</summary>
    public IDisposable? Admit(EndPoint? caller)
    {
        string place = PlaceOf(caller);
        lock (mGate)
        {
            int open = mOpen.GetValueOrDefault(place);
            if (open >= kMost) return null;
            mOpen[place] = open + 1;
        }
        return new Connection(this, place);
    }

    void Leave(string place)
    {
        lock (mGate)
            if (--mOpen[place] == 0) mOpen.Remove(place);
    }

    sealed class Connection(Callers callers, string place) : IDisposable
    {
        public void Dispose() => callers.Leave(place);
    }
}
