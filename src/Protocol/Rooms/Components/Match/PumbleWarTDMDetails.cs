/*
 * Carries the numbers of a match and a team flag as flat fields, which Walk passes in one list for
 * both reading and ToSFS.
 */
namespace Protocol.Rooms;

/// <summary>Rules of a shooter match that clients need. The duration is in milliseconds.</summary>
public sealed class PumbleWarTDMDetails : Payload
{
    public double roundDuration;
    public int playerHiddenHealthIncrement;
    public int playerKillScore;
    public int firstWinAlertPercent;
    public int secondWinAlertPercent;
    public bool isMyTeamBlue;

    public PumbleWarTDMDetails()
    {
    }

    public PumbleWarTDMDetails(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        // TDMRoundInfo uses this key for its duration too, also as a double. Renaming a key here
        // changes reading and writing together.
        fields.Double("rtm", ref roundDuration);
        fields.Int("hdsc", ref playerHiddenHealthIncrement);
        fields.Int("klsc", ref playerKillScore);
        fields.Int("fwnal", ref firstWinAlertPercent);
        fields.Int("swnal", ref secondWinAlertPercent);
        fields.Bool("itbl", ref isMyTeamBlue);
    }
}
