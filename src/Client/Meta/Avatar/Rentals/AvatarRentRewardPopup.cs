using System.Collections;

namespace Client;

/// <summary>What the player has rented, on him.</summary>
public sealed class AvatarRentRewardPopup : PopUp
{
    const string kWon = "You have won the chance to rent the {0}!";
    const float kCheer = 1;

    [Field] Label m_descTxt = null!;
    [Field] MirrorCharacterDisplay m_character = null!;
    [Field] Button m_closeBtn = null!;

    Routine? mClosing;

    public static void Open(StoreItem item, ColorInfo? avatarColor, bool wasLucky) =>
        UIManager.Instance.QueuePush(ScreenId.AvatarRentRewardPopUpId, new() { ["skns"] = item, ["clr"] = avatarColor, ["desc"] = wasLucky ? kWon : null });

    public override void OnSetup() => m_closeBtn.Tapped += () => mClosing ??= Run(Close());

    public override void OnPush(Data data)
    {
        PushFinished();
        mClosing = null;
        var color = data.TryGet("clr", out ColorInfo? given) ? given : null;
        if (CustomizationUtil.GetPartInfoForItemWithId(data.Get<StoreItem>("skns")?.Id ?? "") is not { } part) return;
        m_character.SetCharacterAvatar(color, part);
        string? desc = data.TryGet("desc", out string? text) ? text : null;
        m_descTxt.Node.Active = desc != null;
        if (desc != null) m_descTxt.Text = ScriptLocalization.Format(desc, ScriptLocalization.Get(part.ActualDisplayName));
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Coin_Drop");
    }

    public override void OnPop() => PopFinished();

    IEnumerator Close()
    {
        m_character.SetCharacterAnimation("shock_victory");
        yield return Wait.AppSeconds(kCheer);
        UIManager.Instance.CloseScreen(ScreenId.AvatarRentRewardPopUpId);
    }
}
