using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Engine;

/// <summary>Web requests, downloads and links.</summary>
public static class Web
{
    /// <summary>Longest time that the desktop needs to find out that it has no program for a link.</summary>
    static readonly TimeSpan sMaxSearchTime = TimeSpan.FromSeconds(5);

    /// <summary>Milliseconds after which <see cref="Ping"/> gives up.</summary>
    const int kPingTimeout = 5000;

    /// <summary>Client for web requests. They fail at once while <see cref="Device.Network"/> is <see cref="Network.None"/>.</summary>
    public static HttpClient Http { get; } = new(new OfflineGuard { InnerHandler = new SocketsHttpHandler() });

    /// <summary>Downloads a file completely or not at all. Returns false if the download fails.</summary>
    public static async Task<bool> Download(string address, string file, CancellationToken stop = default)
    {
        var partFile = $"{file}.{Guid.NewGuid():N}.part";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            using var answer = await Http.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, stop).ConfigureAwait(false);
            if (!answer.IsSuccessStatusCode) return false;
            await using (var target = File.Create(partFile)) await answer.Content.CopyToAsync(target, stop).ConfigureAwait(false);
            File.Move(partFile, file, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException
            or UnauthorizedAccessException or InvalidOperationException or UriFormatException)
        {
            if (error is not OperationCanceledException) Log.Write($"{address} could not be downloaded: {error.Message}");
            return false;
        }
        finally
        {
            // If the folder couldn't be created, File.Delete would throw an exception.
            if (File.Exists(partFile)) File.Delete(partFile);
        }
    }

    /// <summary>
    /// Measures the round trip to a host in milliseconds; null if it fails or takes more than 5 s. With a port, as in <c>host:443</c>, it measures how long a
    /// connection takes to open.
    /// </summary>
    public static async Task<int?> Ping(string host)
    {
        if (Device.Network == Network.None) return null;
        try
        {
            // The port is -1 if the host names none.
            if (Uri.TryCreate("tcp://" + host, UriKind.Absolute, out var address) && address.Port > 0) return await Connect(address).ConfigureAwait(false);
            using var ping = new Ping();
            var reply = await ping.SendPingAsync(host, kPingTimeout).ConfigureAwait(false);
            return reply.Status == IPStatus.Success ? (int)reply.RoundtripTime : null;
        }
        catch (Exception error) when (error is PingException or SocketException
            or OperationCanceledException or PlatformNotSupportedException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>Opens a web page or a new email in the program that the player uses for it. Returns false for other addresses, or if that fails.</summary>
    /// <param name="refused">Called a moment later if a Linux desktop has found no program for the address.</param>
    public static bool Open(string address, Action? refused = null)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto")) return false;
        if (App.Options.Headless) return false;
        try
        {
            var started = Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true });
            if (started is not null) Watch(started, refused).Forget();
            return true;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Write($"{address} can't be opened: {error.Message}");
            return false;
        }
    }

    /// <summary>
    /// Calls <paramref name="refused"/> if a Linux desktop has no program for a link. The script that opens the link then ends with an error within seconds.
    /// A later error comes from the program itself.
    /// </summary>
    static async Task Watch(Process started, Action? refused)
    {
        using (started)
        {
            if (!OperatingSystem.IsLinux()) return;
            long begin = Stopwatch.GetTimestamp();
            await started.WaitForExitAsync();
            if (started.ExitCode != 0 && Stopwatch.GetElapsedTime(begin) < sMaxSearchTime) refused?.Invoke();
        }
    }

    static async Task<int?> Connect(Uri address)
    {
        using var timeout = new CancellationTokenSource(kPingTimeout);
        using var connection = new TcpClient();
        var begin = Stopwatch.GetTimestamp();
        await connection.ConnectAsync(address.Host, address.Port, timeout.Token).ConfigureAwait(false);
        return (int)Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
    }

    sealed class OfflineGuard : DelegatingHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            Device.Network == Network.None ? throw new HttpRequestException("There is no network") : base.SendAsync(request, stop);
    }
}
