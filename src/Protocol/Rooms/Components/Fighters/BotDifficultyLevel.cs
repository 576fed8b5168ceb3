/*
 * Holds a difficulty level as free text, which Walk reads or writes under a single key.
 */
namespace Protocol.Rooms;

public sealed class BotDifficultyLevel : Payload
{
    public string difficultyLevel = "";

    public BotDifficultyLevel()
    {
    }

    public BotDifficultyLevel(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("lvl", ref difficultyLevel);
}
