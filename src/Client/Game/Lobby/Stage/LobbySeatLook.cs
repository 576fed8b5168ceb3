using Protocol.Rooms;

namespace Client;

/// <summary>Colours the ring and name of a figure by the team on whose side it stands. The local player's figure has a colour of its own.</summary>
public sealed class LobbySeatLook : Component
{
    [Field] Image mRing = null!;
    [Field] Label mName = null!;
    [Field] Node? mArrow;
    [Field] Color mMine, mLeft, mRight, mOther;

    public Color Color { get; private set; } = Color.White;

    /// <summary>Team on whose side of the lobby the seat is: "blue", "red" or the id of a squad. "plain" if the mode has no sides.</summary>
    public static string SideOf(int seat)
    {
        if (MatchTraits.Current.LobbySides() is not { Length: > 0 } sides) return "plain";
        // The lobby has four sides: left, right, and one behind each. If there are only two teams, each also gets the side behind its own.
        return sides[LobbyRules.SideOf(seat) % sides.Length];
    }

    /// <param name="seat">Index of the player's seat; -1 for a spectator, who has neither ring nor side.</param>
    public void Show(int seat, bool isMine)
    {
        string side = seat < 0 ? "plain" : SideOf(seat);
        Color colorOfSide = side switch
        {
            "blue" => mLeft,
            "red" => mRight,
            _ => mOther,
        };
        Color = isMine ? mMine : colorOfSide;
        mName.Color = Color;
        mRing.Enabled = seat >= 0;
        mArrow?.Active = isMine && seat >= 0;
        // Without sides, the other players have the ring of the purple squad.
        string ringOfSide = side == "plain" ? Ids.SQUADP : side;
        mRing.Sprite = Content.Get<Sprite>("foot_ring_" + (isMine ? "me" : ringOfSide));
    }
}
