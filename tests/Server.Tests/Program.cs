using System.Security.Cryptography.X509Certificates;
using Server;

// Started as a program of its own, this is a server that a test can kill.
await using var server = await LocalServer.StartAsync(new LocalServerOptions { DataFolder = args[0], ContentFolder = args[1] });
Console.WriteLine($"{server.BackendPort} {Convert.ToBase64String(server.Certificate.Export(X509ContentType.Cert))}");
Console.In.ReadToEnd();
