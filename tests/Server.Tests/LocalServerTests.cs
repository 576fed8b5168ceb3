/*
 * Checks that a server keeps its certificate across a restart, and which addresses count as one
 * household. The first test runs two servers in turn on the same data folder and compares the
 * hashes that a TLS client sees; the second only compares computed values and needs no server.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;

namespace Server.Tests;

public sealed class LocalServerTests
{
    [Fact]
    public async Task The_server_shows_the_same_certificate_after_a_restart()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-").FullName;
        try
        {
            var options = new LocalServerOptions { DataFolder = data, ContentFolder = GameFolders.Content };
            string first;
            await using (var server = await LocalServer.StartAsync(options))
                first = await CertificateShownAt(server.BackendPort);
            // The first server has been disposed by now, so the two share nothing but the options
            // and the data folder. The port is read again, as it belongs to the new server.
            await using (var server = await LocalServer.StartAsync(options))
                Assert.Equal(first, await CertificateShownAt(server.BackendPort));
        }
        finally
        {
            Directory.Delete(data, recursive: true);
        }
    }

    /// <summary>A household has one IPv4 address, or all IPv6 addresses with the same first 56 bits.</summary>
    [Theory]
    [InlineData("2001:db8:1:200::1", "2001:db8:1:2ff::9", true)]
    [InlineData("2001:db8:1:200::1", "2001:db8:1:300::1", false)]
    [InlineData("192.0.2.1", "::ffff:192.0.2.1", true)]
    [InlineData("192.0.2.1", "192.0.2.2", false)]
    public void All_addresses_of_a_household_count_as_one_caller(string one, string other, bool isOne) =>
        Assert.Equal(isOne, Callers.HouseholdOf(IPAddress.Parse(one)) == Callers.HouseholdOf(IPAddress.Parse(other)));

    static async Task<string> CertificateShownAt(int port)
    {
        using var client = new TcpClient("127.0.0.1", port);
        // The test only reads the certificate, so it accepts any.
        using var tls = new SslStream(client.GetStream(), leaveInnerStreamOpen: false, (_, shown, _, _) => shown is not null);
        // RemoteCertificate is null until the handshake is done, so this must come before the hash
        // is read.
        await tls.AuthenticateAsClientAsync("localhost");
        return tls.RemoteCertificate!.GetCertHashString();
    }
}
