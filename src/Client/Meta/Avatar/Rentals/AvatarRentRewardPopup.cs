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

    public static void Open(StoreItem item, bool wasLucky) =>
        UIManager.Instance.QueuePush(ScreenId.AvatarRentRewardPopUpId, new() { ["item"] = item.Id, ["lucky"] = wasLucky });

    public override void OnSetup() => m_closeBtn.Tapped += () => mClosing ??= Run(Close());

    public override void OnPush(Data data)
    {
        PushFinished();
        mClosing = null;
        var item = Store.GetStoreItemById(data.Get<string>("item") ?? "");
        m_character.Show(item);
        m_descTxt.Node.Active = data.TryGet("lucky", out bool wasLucky) && wasLucky;
        m_descTxt.Text = ScriptLocalization.Format(kWon, ScriptLocalization.Get(item?.Name ?? ""));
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
