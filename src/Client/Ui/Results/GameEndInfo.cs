using Protocol.Rooms;

namespace Client;

/// <summary>Result of a match in a classic room or of a Pool Party, and how to show it.</summary>
public sealed class GameEndInfo
{
    /// <summary>Name of the template that plays behind the title.</summary>
    public required string Address { get; init; }

    /// <summary>Starts the animation of the loaded panel. The action makes the title appear.</summary>
    public required Action<Node, GameEndInfo, Action> Show { get; init; }
    public required string Title { get; init; }

    /// <summary>A sentence below the title, such as why the match has ended. Empty if the title says enough.</summary>
    public string Reason { get; init; } = "";

    /// <summary>True if the panel has a frame of its own and opens the results itself.</summary>
    public bool IsWholeScreen { get; init; }
    public Color TitleColor { get; init; } = Color.White;
    public GameHighlight highlightType { get; init; }
    public PlayerRole teamWon { get; init; }
    public List<Player> Players { get; init; } = [];

    /// <summary>Ids of the winners, if the room has named single players.</summary>
    public List<string>? winners { get; init; }
    public bool DidIWin { get; init; }

    /// <summary>Text below the name of the mode, such as the local player's role.</summary>
    public string Role { get; init; } = "";
    [Sound] public string audioClip { get; init; } = "";
}
