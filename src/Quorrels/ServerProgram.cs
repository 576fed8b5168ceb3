using System.Net.Sockets;
using System.Runtime.InteropServices;
using Server;

namespace Quorrels;

/// <summary>Runs only the server, for players on other computers.</summary>
static class ServerProgram
{
    internal static int Run(CommandLine command)
    {
        var data = Folders.OpenData(command.Data);
        var folder = Path.Combine(data, "server");
        using var held = Hold(folder);
        var options = LocalServerOptions.Standalone(folder, Folders.FindContent()) with
        {
            Speed = command.Speed,
            Seed = command.Seed,
            Machine = command.Machine,
            ApiKey = command.ApiKey,
            HostDevice = () => Folders.DeviceIn(data),
        };
        using var end = new ManualResetEventSlim();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        var server = Start(options).GetAwaiter().GetResult();
        Console.WriteLine($"The server runs. On the other computers type: ./play --server {OwnAddress.Find()}");
        end.Wait();
        server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        return 0;

        void Stop(PosixSignalContext signal)
        {
            signal.Cancel = true;
            end.Set();
        }
    }

    /// <summary>
    /// Locks the server's folder, or throws if it is in use. Two servers with the same folder would refund the entry fees of each other's matches and
    /// mix up the chats.
    /// </summary>
    internal static InstanceLock Hold(string folder) => InstanceLock.TryTake(Folders.OpenData(folder), link: null) ?? throw new StartException(
        $"A server or a game already uses {folder}. Close it, or take another folder: --data DIR. If it is a server, you can play there: --server localhost.");

    internal static async Task<LocalServer> Start(LocalServerOptions options)
    {
        // Port 0 stands for any free port.
        bool hasFixedPorts = options.BackendPort != 0;
        try
        {
            return await LocalServer.StartAsync(options).ConfigureAwait(false);
        }
        catch (Exception error) when (error.GetBaseException() is SocketException && hasFixedPorts)
        {
            throw new StartException(
                $"The server can't listen on the ports {options.BackendPort} and {options.RoomPort}: another program uses them ({error.Message}).", error);
        }
        catch (Exception error)
        {
            throw StartException.In(options.DataFolder, error, $"The server could not start: {error.Message}");
        }
    }
}
