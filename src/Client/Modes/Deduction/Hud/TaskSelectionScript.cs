/*
 * Opens a popup that passes the player's choice back to the caller through a callback. Open queues
 * the screen with the pet's id and the callback, and OnPush later unpacks both and fills in the
 * names and figures. A tap on either choice goes through StartTask, which closes the popup before
 * it reports.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Asks whether the player or the pet shall do a task.</summary>
public sealed class TaskSelectionScript : PopUp
{
    const float kPulseScale = 1.06f, kPulseTime = 0.25f;

    [Field] Button m_petSelectionBtn = null!;
    [Field] Button m_playerSelectionBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Label m_petName = null!;
    [Field] Label m_playerName = null!;
    [Field] PetUIController petSpine = null!;
    [Field] Skeleton m_playerSpine = null!;

    Action<bool>? callbackAction;

    /// <param name="callback">Called with true for the pet and false for the player. Not called if the popup is just closed.</param>
    public static void Open(PetData pet, Action<bool> callback) =>
        UIManager.Instance.QueuePush(ScreenId.TaskSelectionPopupId, new() { ["petData"] = pet.Id, ["callback"] = callback });

    public override void OnSetup()
    {
        m_petSelectionBtn.Tapped += () => StartTask(isPet: true);
        m_playerSelectionBtn.Tapped += () => StartTask(isPet: false);
        closeBtn.Tapped += Close;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        // Overwrites what an earlier push left here, since Close doesn't clear it. Without a
        // callback, a choice just closes the popup.
        callbackAction = data.TryGet("callback", out Action<bool>? callback) ? callback : null;
        var game = GameManager.GetInstance();
        if (game.PlayerPetManager is { } pets && pets.GetPet(data.Get<string>("petData")) is { } pet)
        {
            petSpine.Show(pet);
            // The name from the player's own pet details wins; the pet's general name is the
            // fallback.
            m_petName.Text = Label.Escape(pets.GetPlayerPetDetails(pet.Id)?.data?.name ?? pet.Name);
        }
        if (game.GameData.GetMyPlayer() is { } me) m_playerSpine.Show(me, "idle");
        m_playerName.Text = Label.Escape(game.GetMyProfile().Avatar?.DisplayName ?? "");
        m_petSelectionBtn.Node.ScaleTo(kPulseScale, kPulseScale, kPulseTime).Loop(times: -1, LoopKind.Back);
    }

    public override void OnPop() => PopFinished();

    void StartTask(bool isPet)
    {
        // Taking the callback out of the field first means that a second tap finds null, so one
        // push reports at most one choice.
        var callback = callbackAction;
        callbackAction = null;
        Close();
        callback?.Invoke(isPet);
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
