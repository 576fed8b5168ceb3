using QZ_MiniTasks;

namespace Client;

/// <summary>Asks in whose place a new emote comes.</summary>
public sealed class EmoteShopReplacementScreen : PopUp
{
    [Field] Button replaceBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Image mySelectedEmote = null!;
    [Field] List<EmoteSlotScript> currentEmoteSlots = [];

    string replacingEmoteId = "";
    int replacingSlot;
    Action<bool>? OnEmoteEquipped;

    /// <param name="equipped">Hears whether the emote was taken in; nothing when the player leaves.</param>
    public static void Open(PartInfo emote, Action<bool> equipped) =>
        UIManager.Instance.QueuePush(ScreenId.EmoteShopReplacementScreenId, new() { ["emote"] = emote.Id, ["done"] = equipped });

    public override void OnSetup()
    {
        closeBtn.Tapped += Close;
        replaceBtn.Tapped += ReplaceButtonOnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        replacingEmoteId = data.Get<string>("emote") ?? "";
        OnEmoteEquipped = data.TryGet("done", out Action<bool>? done) ? done : null;
        if (CustomizationUtil.GetPartInfoForItemWithId(replacingEmoteId) is { } emote)
            mySelectedEmote.Sprite = IconManager.Instance.GetIconSprite(emote.IconPath);
        for (int i = 0; i < currentEmoteSlots.Count; i++) currentEmoteSlots[i].Show(i, EmoteManager.GetEmoteInSlot(i), OnSlotSelection);
        replaceBtn.Interactable = true;
        OnSlotSelection(0);
    }

    public override void OnPop() => PopFinished();

    void OnSlotSelection(int index)
    {
        replacingSlot = index;
        foreach (var slot in currentEmoteSlots) slot.OnSelectionChange(index);
    }

    void ReplaceButtonOnTap()
    {
        replaceBtn.Interactable = false;
        QZ_SoundManager.Instance.PlayAudioClip("Hint_Slide");
        currentEmoteSlots[replacingSlot].Yank();
        EmoteManager.EquipEmote(replacingEmoteId, replacingSlot, isSuccess =>
        {
            if (isSuccess) QZ_SoundManager.Instance.PlayAudioClip("Click_Equip");
            if (this.IsAlive()) Close();
            Safely.Call(OnEmoteEquipped, isSuccess);
        });
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
