using System.Diagnostics;

namespace Play;

/// <summary>A display in memory, so that a real window can open on a machine without a screen.</summary>
sealed class Display : IDisposable
{
    readonly Process mProcess;

    internal Display()
    {
        // Xvfb finds a free display number and writes it to standard output.
        var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x720x24 -nolisten tcp")
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        mProcess = Process.Start(start)!;
        // Discards the error output. If nobody read it, Xvfb would stop once the pipe is full.
        mProcess.BeginErrorReadLine();
        Name = ":" + (mProcess.StandardOutput.ReadLine() ?? throw new InvalidOperationException("Xvfb did not start"));
    }

    internal string Name { get; }

    public void Dispose()
    {
        mProcess.Kill();
        mProcess.WaitForExit();
        mProcess.Dispose();
    }
}
