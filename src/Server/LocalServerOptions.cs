namespace Server;

/// <summary>Settings of a server that runs inside this process.</summary>
public sealed record LocalServerOptions
{
    public required string DataFolder { get; init; }
    public required string ContentFolder { get; init; }

    /// <summary>Returns the device id of the host's game, whose data lies next to the server's; empty if there is none.</summary>
    public Func<string> HostDevice { get; init; } = () => "";

    /// <summary>Port of the account services; 0 for any free one.</summary>
    public int BackendPort { get; init; }

    /// <summary>Port of the realtime rooms; 0 for any free one.</summary>
    public int RoomPort { get; init; }

    /// <summary>True if other computers may connect, otherwise only this one.</summary>
    public bool OpenToNetwork { get; init; }

    /// <summary>Key that clients must send to enter the rooms; empty if none is needed.</summary>
    public string ApiKey { get; init; } = "";

    /// <summary>Factor by which the server's clock runs faster than real time.</summary>
    public double Speed { get; init; } = 1;

    /// <summary>Source of the date and of measured durations.</summary>
    public TimeProvider Machine { get; init; } = TimeProvider.System;

    /// <summary>True if time passes only through <see cref="LocalServer.Pass"/> until the clock is released.</summary>
    public bool HoldsClock { get; init; }

    /// <summary>True if developers may take and use power-ups from anywhere. Has no effect on a server that is open to others.</summary>
    public bool TakesTestActions { get; init; }

    /// <summary>Seed for everything random; null for different results each time.</summary>
    public int? Seed { get; init; }

    /// <summary>Settings of a server that runs without a game. Its ports are fixed, so that clients elsewhere need only its name.</summary>
    public static LocalServerOptions Standalone(string dataFolder, string contentFolder) => new()
    {
        DataFolder = dataFolder,
        ContentFolder = contentFolder,
        BackendPort = 5001,
        RoomPort = 9933,
        OpenToNetwork = true,
    };
}
