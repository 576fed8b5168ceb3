namespace Protocol.Rooms;

/// <summary>How good a bot is.</summary>
public sealed class BotDifficultyLevel : Payload
{
    public string difficultyLevel = "";

    public BotDifficultyLevel()
    {
    }

    public BotDifficultyLevel(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("lvl", ref difficultyLevel);
}
