using Protocol.Rooms;

namespace Client;

/// <summary>My squad behind a curtain of its colour, and where we land.</summary>
public sealed class SquadBattleRoyaleRevealScreen : RoyaleReveal
{
    [Field] Label txtObjective = null!;
    [Field] Label txtSpawnLocation = null!;
    [Field] Label txtSquadName = null!;
    [Field] Panel mSquadBack = null!;
    [Field] Node mRow = null!;
    [Field] Template mCard = null!;
    [Field] Image mLeftCurtain = null!;
    [Field] Image mRightCurtain = null!;

    protected override void Fill()
    {
        var room = GameManager.GetInstance().GameData.State;
        Actor? me = room.MyPlayer();
        bool watches = me.IsSpectator();
        var squad = room.GetMySquadInfo();
        var color = watches ? Color.White : SquadBattleRoyalInfo.ColorOf(squad);
        mSquadBack.Color = mLeftCurtain.Color = mRightCurtain.Color = color;
        txtSquadName.Text = (watches ? ScriptLocalization.Get("SPECTATOR") : SquadBattleRoyalInfo.NameOf(squad)).ToUpperInvariant();
        txtObjective.Text = ScriptLocalization.Get("BE THE LAST SQUAD STANDING");
        txtSpawnLocation.Text = watches ? QZ_UI_Screen_Strings.YOU_CAN_SPECTATE_THE_GAME
            : me is null ? "" : CTFSpawnPositionScript.Instance?.GetSquadBRSpawnLocationName(me).ToUpperInvariant() ?? "";
        if (watches || me is null) return;
        int order = 0;
        foreach (Actor player in room.GetMySquadPlayers() ?? [])
        {
            var card = mCard.Make(mRow);
            card.Get<PumbleWarRoleRevealAvatarScript>()!.SetAvatar(player);
            var scale = card.Scale;
            card.Scale = Vector2.Zero;
            card.ScaleTo(scale.X, scale.Y, 0.3f).With(Ease.OutBack).After(0.35f + 0.06f * order++);
        }
    }
}
