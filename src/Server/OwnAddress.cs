using System.Net;
using System.Net.Sockets;

namespace Server;

/// <summary>The address under which other computers in the same network reach this one.</summary>
public static class OwnAddress
{
    /// <summary>Address for listening on all addresses of this computer, including those of IPv6 if it has any.</summary>
    public static IPAddress Any { get; } = Socket.OSSupportsIPv6 ? IPAddress.IPv6Any : IPAddress.Any;

    /// <summary>Address of this computer in its network, or its host name if it is in none. No packet is sent to find out.</summary>
    public static string Find()
    {
        try
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            // Connecting a UDP socket sends nothing, but chooses the local address from which it would send. So any address outside the network will do here.
            socket.Connect(IPAddress.Parse("192.0.2.1"), 9);
            return ((IPEndPoint)socket.LocalEndPoint!).Address.ToString();
        }
        catch (SocketException)
        {
            return Dns.GetHostName();
        }
    }
}
