using System.Globalization;

namespace Quorrels;

/// <summary>The options with which the game was started.</summary>
sealed record CommandLine
{
    internal const string Help = """
        ./play                   plays
        ./play --serve           runs only the server, and prints the command for other players
        ./play --server HOST     plays on another computer's server
        ./play --check           finds mistakes in the content
        ./play --gallery DIR     saves pictures of all screens
          --drive                takes commands on standard input (see docs/drive.md)
          --new                  with --drive: begins with the tutorial, as for a new player
          --headless             without a window
          --log                  writes details to standard error, not only errors
          --speed N              runs N times as fast
          --data DIR             keeps all data in another folder, so you are another player
          --seed N               repeats the same random events each time
          --clock DATE           begins at this date: 2037-01-07T12:00
          --scene NAME           begins with this scene
        """;

    /// <summary>Options that are followed by a value.</summary>
    static readonly string[] sWithValue = ["--server", "--data", "--scene", "--gallery", "--speed", "--seed", "--clock"];

    public bool Serve { get; private set; }
    public bool Headless { get; private set; }
    public bool Drive { get; private set; }
    public bool New { get; private set; }
    public bool Log { get; private set; }
    public bool Check { get; private set; }
    public bool ShowHelp { get; private set; }
    public string? Server { get; private set; }
    public string? Data { get; private set; }
    public string? Scene { get; private set; }
    public string? Gallery { get; private set; }
    public float Speed { get; private set; } = 1;
    public int? Seed { get; private set; }

    /// <summary>Source of the date for the game and its own server.</summary>
    public TimeProvider Machine { get; private set; } = TimeProvider.System;

    /// <summary>The link that the game was opened with; null if there is none.</summary>
    public string? Link { get; private set; }

    /// <summary>The API key that a server and its clients share. It is read from the environment, since other users can see the command line.</summary>
    public string ApiKey { get; } = Environment.GetEnvironmentVariable("QUORRELS_API_KEY") ?? "";

    /// <summary>Error message for an invalid command line; null if it is valid.</summary>
    public string? Problem { get; private set; }

    internal static CommandLine Read(string[] words)
    {
        var command = new CommandLine();
        for (var i = 0; i < words.Length && command.Problem is null; i++)
        {
            var word = words[i];
            if (command.TakeSwitch(word)) continue;
            bool isLink = !word.StartsWith("--", StringComparison.Ordinal) && Uri.TryCreate(word, UriKind.Absolute, out _);
            bool hasValue = i + 1 < words.Length && !words[i + 1].StartsWith("--", StringComparison.Ordinal);
            if (isLink) command.Link = word;
            else if (!sWithValue.Contains(word)) command.Problem = $"\"{word}\" is unknown.";
            else if (!hasValue) command.Problem = $"{word} needs a value.";
            else
            {
                i++;
                command.TakeValue(word, words[i]);
            }
        }
        return command;
    }

    /// <summary>Sets an option that has no value. Returns false if the word isn't such an option.</summary>
    bool TakeSwitch(string word)
    {
        switch (word)
        {
            case "--serve": Serve = true; break;
            case "--headless": Headless = true; break;
            case "--drive": Drive = true; break;
            case "--new": New = true; break;
            case "--log": Log = true; break;
            case "--check": Check = true; break;
            case "--help" or "-h": ShowHelp = true; break;
            default: return false;
        }
        return true;
    }

    void TakeValue(string word, string value)
    {
        switch (word)
        {
            case "--server":
                if (IsServer(value)) Server = value;
                else Problem = "--server takes a computer's name or address, and behind it both ports if they are not the usual ones: HOST:PORT:PORT.";
                break;
            case "--data": Data = value; break;
            case "--scene": Scene = value; break;
            case "--gallery": Gallery = value; break;
            case "--speed":
                if (float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var speed) && speed is > 0 and <= 100) Speed = speed;
                else Problem = "--speed takes a number above 0 and up to 100.";
                break;
            case "--seed":
                if (int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seed)) Seed = seed;
                else Problem = "--seed takes a whole number.";
                break;
            case "--clock":
                if (DriveLine.TryReadDay(value, out var date)) Machine = new MovedClock(date);
                else Problem = "--clock takes a date, such as 2037-01-07T12:00.";
                break;
        }
    }

    /// <summary>Whether the text is a valid server address.</summary>
    static bool IsServer(string text)
    {
        var server = Client.ServerAddress.Parse(text);
        return IsPort(server.BackendPort) && IsPort(server.RoomPort) && HasRealHost(server);
    }

    static bool IsPort(int number) => number is > 0 and <= ushort.MaxValue;

    /// <summary>Whether the host is only a name or an address. Parse doesn't check this, and may leave a port or "http://" in it.</summary>
    static bool HasRealHost(Client.ServerAddress server)
    {
        // The host "name:5001" gives https://name:5001:5001, which is no URL.
        if (!Uri.TryCreate($"https://{server.Host}:{server.BackendPort}", UriKind.Absolute, out var url)) return false;
        // The host "http://name" gives https://http://name:5001. In this URL the host is "http", and our port only belongs to the path.
        return url.Port == server.BackendPort;
    }
}
