using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows who got me while I wait: the camera goes to him.</summary>
public sealed class KillCamePopUpScreen : PopUp
{
    [Field] Image mBand = null!;
    [Field] Image mFace = null!;
    [Field] Label mHeadline = null!;
    [Field] Label mName = null!;
    [Field] Label mWeapon = null!;
    [Field] Image mWeaponIcon = null!;
    [Field] Node mWeaponPart = null!;
    [Field] Label mKills = null!;
    [Field] Node mKillsPart = null!;
    [Field] Node mPhoto = null!;
    [Field] Label mWait = null!;
    [Field] Node mWaitPart = null!;

    float mBackAt;
    int mShown;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public override void OnPush(Data data)
    {
        PushFinished();
        string opponent = data.TryGet<string>("oppid", out var id) ? id ?? "" : "";
        Actor? killer = Room.GetActorPlayer(opponent);
        mHeadline.Text = data.TryGet<string>("msg", out var words) ? words ?? "" : "";
        if (data.TryGet<string>("clr", out var color) && color is not null) mHeadline.Color = Util.GetColor(color);
        mName.Text = HeroCast.NameOf(killer).ToUpperInvariant();
        mFace.Sprite = killer is null ? Content.Get<Sprite>("storm_face") : HeroFaces.WholeOf(killer);
        mBand.Sprite = Content.Get<Sprite>(killer.IsInMySquad() ? "killcam_band_blue" : "killcam_band_red");
        ShowWeapon(killer);
        mPhoto.Scale = new(1.4f, 1.4f);
        mPhoto.ScaleTo(1, 1, 0.2f).With(Ease.OutBack).After(0.25f);
        mBackAt = Clock.Now + (Room.MyPlayer().GetRespawnTimer()?.TimeLeft ?? 3000) / 1000f;
        QZ_SoundManager.Instance.PlayAudioClip("VictimKilScreen");
        if (Game.IsLive) QZ_SoundManager.Instance.PlayAudioClip("Heart_Lost");
        mBand.Rect.Position = new(mBand.Rect.Position.X, -420);
        mBand.Rect.SlideTo(null, 0, 0.28f).With(Ease.OutBack);
        if (Game.GameObjectData.PWPlayerDict.GetValueOrDefault(opponent) is PWPlayerController { Character: { } character }) PWGameManager.Instance?.Follow(character);
    }

    public override void OnPop() => PopFinished();

    void ShowWeapon(Actor? killer)
    {
        var weapon = killer?.GetHeroData()?.GetPlayerHero()?.GetWeaponEquipment(killer.GetCurrentWeapon()?.Slot ?? 0);
        mWeaponPart.Active = mKillsPart.Active = weapon is not null;
        mWeapon.Text = (weapon?.Name ?? "").ToUpperInvariant();
        mWeaponIcon.Sprite = Content.Get<Sprite>(weapon?.Image ?? "");
        mKills.Text = $"{killer.GetPlayerStats()?.totalKill ?? 0} {QZ_UI_Screen_Strings.KILLS}";
    }

    protected override void OnFrame()
    {
        int left = (int)MathF.Ceiling(mBackAt - Clock.Now);
        bool returns = !Game.IsLive || Room.MyPlayer().GetNumberOfLives() > 0;
        if (left <= 0 || Room.MyPlayer().GetPlayerStats() is { isKilled: false })
        {
            mBackAt = float.MaxValue;
            if (!returns) MyCharacter?.GetPositionListener()?.PlayerAsSpectator();
            UIManager.Instance.CloseScreen(id);
            return;
        }
        if (left == mShown) return;
        mShown = left;
        mWaitPart.Active = returns;
        mWait.Text = $"{left}";
        mWait.Node.Punch(new(0.25f, 0.25f), 0.2f);
    }

    static PWInputController? MyCharacter => PWGameManager.Instance?.mainPlayer?.InputController;
}
