namespace Server;

/// <summary>Settings of a server that runs inside this process.</summary>
public sealed record LocalServerOptions
{
    public required string DataFolder { get; init; }
    public required string ContentFolder { get; init; }

    /// <summary>Returns the host's device id, by which the server recognises the host's account; empty if there is none.</summary>
    public Func<string> HostDevice { get; init; } = () => "";

    /// <summary>Port of the account services; 0 for any free one.</summary>
    public int BackendPort { get; init; }

    /// <summary>Port of the realtime rooms; 0 for any free one.</summary>
    public int RoomPort { get; init; }

    /// <summary>True if other computers can connect, and not only this one.</summary>
    public bool OpenToNetwork { get; init; }

    /// <summary>Key that clients must send to use rooms, chat and voice; empty if none is needed.</summary>
    public string ApiKey { get; init; } = "";

    /// <summary>Factor by which the server's clock runs faster than real time.</summary>
    public double Speed { get; init; } = 1;

    /// <summary>Source of the date and of measured durations.</summary>
    public TimeProvider Machine { get; init; } = TimeProvider.System;

    /// <summary>True if time passes only through <see cref="LocalServer.Pass"/> until the clock is released.</summary>
    public bool HoldsClock { get; init; }

    /// <summary>True if shooter matches accept the developers' commands for power-ups. Has no effect on a server that is open to other computers.</summary>
    public bool TakesTestActions { get; init; }

    /// <summary>Seed of the game's random draws; null for different ones each time.</summary>
    public int? Seed { get; init; }

    /// <summary>Settings of a server for other computers. Its ports are fixed, so that players need to know only its address.</summary>
    public static LocalServerOptions Standalone(string dataFolder, string contentFolder) => new()
    {
        DataFolder = dataFolder,
        ContentFolder = contentFolder,
        BackendPort = 5001,
        RoomPort = 9933,
        OpenToNetwork = true,
    };
}
