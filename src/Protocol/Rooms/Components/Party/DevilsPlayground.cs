/*
 * Carries the list of mini-games, the current one as both text and index, the squad ids and the
 * score multipliers, all through the one field list in Walk.
 */
namespace Protocol.Rooms;

/// <summary>The mini-games of a Pool Party and the one that is being played.</summary>
public sealed class DevilsPlayground : Payload
{
    public string CurrentMiniGame = "";
    public int CurrentMiniGameIndex;
    public List<string> SquadIds = [];
    public List<string> miniGameList = [];
    public List<int> ScoreMultipliers = [];

    public DevilsPlayground()
    {
    }

    public DevilsPlayground(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        // The first four keys and types match those in PumbleWarComp; only the multipliers are
        // extra.
        fields.Text("cmg", ref CurrentMiniGame);
        fields.Int("cmgi", ref CurrentMiniGameIndex);
        fields.Texts("sqs", ref SquadIds);
        fields.Texts("mgl", ref miniGameList);
        fields.Ints("smf", ref ScoreMultipliers);
    }
}
