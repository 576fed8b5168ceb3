using System.Net;
using System.Net.Sockets;

namespace Server;

/// <summary>Under which name others in the same network reach this computer.</summary>
public static class OwnAddress
{
    /// <summary>All addresses of this computer, those of IPv6 too if it has any.</summary>
    public static IPAddress Any { get; } = Socket.OSSupportsIPv6 ? IPAddress.IPv6Any : IPAddress.Any;

    /// <summary>No packet is sent to find it.</summary>
    public static string Find()
    {
        try
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            socket.Connect(IPAddress.Parse("192.0.2.1"), 9);
            return ((IPEndPoint)socket.LocalEndPoint!).Address.ToString();
        }
        catch (SocketException)
        {
            return Dns.GetHostName();
        }
    }
}
