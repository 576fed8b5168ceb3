using Protocol.Rooms;

namespace Client;

/// <summary>How a round of a classic room or a party ended, and who shows it.</summary>
public sealed class GameEndInfo
{
    /// <summary>The template that plays behind the title.</summary>
    public required string Address { get; init; }

    /// <summary>The panel stands: let it play, and call the action when the title may fall.</summary>
    public required Action<Node, GameEndInfo, Action> Show { get; init; }
    public required string Title { get; init; }

    /// <summary>Why it ended, in one sentence; empty where the title says it all.</summary>
    public string Why { get; init; } = "";

    /// <summary>The panel has a frame of its own, and itself leads on to the pay.</summary>
    public bool IsWholeScreen { get; init; }
    public Color TitleColor { get; init; } = Color.White;
    public GameHighlight highlightType { get; init; }
    public PlayerRole teamWon { get; init; }
    public List<Player> Players { get; init; } = [];
    public List<string>? winners { get; init; }
    public bool DidIWin { get; init; }

    /// <summary>What I was, below the name of the mode.</summary>
    public string Role { get; init; } = "";
    [Sound] public string audioClip { get; init; } = "";
}
