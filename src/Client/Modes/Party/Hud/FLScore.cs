using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>A squad by the name of its animal, with all its points.</summary>
public sealed class FLScore : BaseScoreListener
{
    [Field] Label texTeamName = null!;

    Actor? squad;

    public override void Init(Actor squad, string squadId)
    {
        this.squad = squad;
        texTeamName.Text = squad.FindOne<Squad>(Types.SQUAD_COMP)?.AnimalName ?? "";
    }

    /// <param name="newScore">Counts for nothing: the room knows the sum.</param>
    public override void UpdateScore(int newScore) => txtCoins.Text = squad.GetScore().ToString(CultureInfo.InvariantCulture);
}
