using System.Security.Cryptography.X509Certificates;
using Server;
using Server.Tests.Rooms;

// Runs a server in a process of its own, which a test can kill or measure.
if (args[0] == "rooms")
{
    await using var rooms = new TestRooms(speed: 1);
    Console.WriteLine($"{rooms.Server.Port} {rooms.Thumbprint}");
    // The server runs until the test process kills it or ends.
    Console.In.ReadToEnd();
    return;
}
await using var server = await LocalServer.StartAsync(new LocalServerOptions { DataFolder = args[0], ContentFolder = args[1] });
Console.WriteLine($"{server.BackendPort} {Convert.ToBase64String(server.Certificate.Export(X509ContentType.Cert))} {server.RoomPort}");
// With each line, the test asks for the longest delay since the last one.
while (Console.ReadLine() is not null) Console.WriteLine((int)server.TakeWorstDelay().TotalMilliseconds);
