using Protocol.Rooms;

namespace Client;

/// <summary>Tells the player that they dominate an opponent, or have taken revenge.</summary>
public sealed class DominationPopUpScreen : BannerPopUp
{
    const string SPECIAL_KEY = "SpecialKill";

    [Field] Image imgDominationTagHead = null!;
    [Field] Image imgDominationTagBg = null!;
    [Field] Label txtDomination = null!;
    [Field] Sprite sprtRedTeamHead = null!;
    [Field] Sprite sprtBlueTeamHead = null!;
    [Field] Sprite sprtRedTeamBg = null!;
    [Field] Sprite sprtBlueTeamBg = null!;

    protected override string SoundKey => SPECIAL_KEY;

    /// <param name="squad">Id of the squad in whose colour the message is shown.</param>
    public static void Open(string message, string? squad) =>
        UIManager.Instance.QueuePush(ScreenId.DominationPopUpScreenId, new() { ["msg"] = message, ["squadid"] = squad });

    public override void InitializeUI(Data data)
    {
        // The red squad's message is red even for its own players, who may otherwise see their side in blue.
        bool isBlue = data.Get<string>("squadid") == Ids.SQUADB;
        imgDominationTagHead.Sprite = isBlue ? sprtBlueTeamHead : sprtRedTeamHead;
        imgDominationTagBg.Sprite = isBlue ? sprtBlueTeamBg : sprtRedTeamBg;
        txtDomination.Text = data.Get<string>("msg") ?? "";
    }
}
