using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows the animal name and the total score of a squad.</summary>
public sealed class FLScore : BaseScoreListener
{
    [Field] Label texTeamName = null!;

    Actor? squad;

    public override void Init(Actor squad, string squadId)
    {
        this.squad = squad;
        texTeamName.Text = squad.FindOne<Squad>(Types.SQUAD_COMP)?.AnimalName ?? "";
    }

    /// <param name="newScore">Ignored: the total is taken from the room.</param>
    public override void UpdateScore(int newScore) => txtCoins.Text = squad.GetScore().ToString(CultureInfo.InvariantCulture);
}
