namespace JB_MiniTasks.FingerPrint;

/// <summary>What the police know about somebody.</summary>
public sealed class FPCulpritDetail
{
    public Sprite mIcon = null!;
    public string FirstName = "", LastName = "", Height = "", Weight = "", BloodType = "";
    [Term] public string Color = "", CrimeDesc = "";

    public string CulpritDesc =>
        string.Join('\n', FristLine, SecondLine, ThridLine, WeightDesc, ColorDesc, BloodTypeDesc + "\n", CrimeHdr, CrimeDescription);

    string FristLine => Line("PRISONER", FirstName);
    string SecondLine => Bright(LastName);
    string ThridLine => Line("HEIGHT", Height);
    string WeightDesc => Line("WEIGHT", Weight);
    string ColorDesc => Line("FACE_COLOR", Texts.Find(Color));
    string BloodTypeDesc => Line("BLOOD_TYPE", BloodType);
    static string CrimeHdr => Line("CRIME_HDR", "");
    string CrimeDescription => Bright(Texts.Find(CrimeDesc));

    static string Line(string term, string? value) => $"<color=#87c9f5>{Texts.Find(term)} : </color>{Bright(value)}";
    static string Bright(string? value) => $"<color=#e1e4f5>{value}</color>";
}
