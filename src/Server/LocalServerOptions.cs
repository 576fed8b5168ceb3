namespace Server;

/// <summary>Where a local server keeps its state, reads its content and listens.</summary>
public sealed record LocalServerOptions
{
    public required string DataFolder { get; init; }
    public required string ContentFolder { get; init; }

    /// <summary>The device id of the game that has its data beside the server's, where nobody else can read it; empty while there is none.</summary>
    public Func<string> HostDevice { get; init; } = () => "";

    /// <summary>Port of the account services; 0 takes any free one.</summary>
    public int BackendPort { get; init; }

    /// <summary>Port of the realtime rooms; 0 takes any free one.</summary>
    public int RoomPort { get; init; }

    /// <summary>True also answers other computers; otherwise only this one.</summary>
    public bool OpenToNetwork { get; init; }

    /// <summary>What a game must name to get into the rooms; empty asks for none.</summary>
    public string ApiKey { get; init; } = "";

    /// <summary>How many times faster than the wall clock the server's clock runs.</summary>
    public double Speed { get; init; } = 1;

    /// <summary>Tells the date, and how much time has passed.</summary>
    public TimeProvider Machine { get; init; } = TimeProvider.System;

    /// <summary>Time passes only by <see cref="LocalServer.Pass"/>, until the clock is released.</summary>
    public bool HoldsClock { get; init; }

    /// <summary>Developers may try gifts without walking to them; never for a server that others play on.</summary>
    public bool TakesTestActions { get; init; }

    /// <summary>Fixes everything that is drawn by chance.</summary>
    public int? Seed { get; init; }

    /// <summary>The ports that a server on its own listens on, so that clients elsewhere need only its name.</summary>
    public static LocalServerOptions Standalone(string dataFolder, string contentFolder) => new()
    {
        DataFolder = dataFolder,
        ContentFolder = contentFolder,
        BackendPort = 5001,
        RoomPort = 9933,
        OpenToNetwork = true,
    };
}
