using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Engine;

/// <summary>Requests, downloads and links.</summary>
public static class Web
{
    static readonly TimeSpan sLooks = TimeSpan.FromSeconds(5);

    /// <summary>Fails at once while the device has no network.</summary>
    public static HttpClient Http { get; } = new(new OfflineGuard { InnerHandler = new SocketsHttpHandler() });

    /// <summary>Never leaves half a file; false if it could not be had.</summary>
    public static async Task<bool> Download(string address, string file, CancellationToken stop = default)
    {
        var half = $"{file}.{Guid.NewGuid():N}.part";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            using var answer = await Http.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, stop).ConfigureAwait(false);
            if (!answer.IsSuccessStatusCode) return false;
            await using (var target = File.Create(half)) await answer.Content.CopyToAsync(target, stop).ConfigureAwait(false);
            File.Move(half, file, overwrite: true);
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
            // where the folder can't be made, deleting would throw
            if (File.Exists(half)) File.Delete(half);
        }
    }

    /// <summary>Milliseconds there and back, null after 5 s. With a port (<c>host:443</c>) it measures how long a connection takes.</summary>
    public static async Task<int?> Ping(string host)
    {
        if (Device.Network == Network.None) return null;
        try
        {
            if (Uri.TryCreate("tcp://" + host, UriKind.Absolute, out var address) && address.Port > 0) return await Connect(address).ConfigureAwait(false);
            using var ping = new Ping();
            var reply = await ping.SendPingAsync(host, 5000).ConfigureAwait(false);
            return reply.Status == IPStatus.Success ? (int)reply.RoundtripTime : null;
        }
        catch (Exception error) when (error is PingException or SocketException
            or OperationCanceledException or PlatformNotSupportedException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>Opens a web page or a new letter in the program that the player uses for it; nothing else.</summary>
    /// <param name="refused">Called when the desktop has looked for such a program and found none, which takes it a moment.</param>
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

    /// <summary>On Linux a script does the looking; it ends with the program that it has found, or at once without one.</summary>
    static async Task Watch(Process started, Action? refused)
    {
        using (started)
        {
            if (!OperatingSystem.IsLinux()) return;
            long begin = Stopwatch.GetTimestamp();
            await started.WaitForExitAsync();
            if (started.ExitCode != 0 && Stopwatch.GetElapsedTime(begin) < sLooks) refused?.Invoke();
        }
    }

    static async Task<int?> Connect(Uri address)
    {
        using var patience = new CancellationTokenSource(5000);
        using var connection = new TcpClient();
        var begin = Stopwatch.GetTimestamp();
        await connection.ConnectAsync(address.Host, address.Port, patience.Token).ConfigureAwait(false);
        return (int)Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
    }

    sealed class OfflineGuard : DelegatingHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            Device.Network == Network.None ? throw new HttpRequestException("There is no network") : base.SendAsync(request, stop);
    }
}
