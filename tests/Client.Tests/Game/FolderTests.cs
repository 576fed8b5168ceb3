using System.Reflection;
using System.Reflection.Emit;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Client.Tests;

/// <summary>Which folders of the client may use which others.</summary>
public sealed partial class FolderTests
{
    const BindingFlags kAll = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    static readonly string sClient = Path.Combine(Path.GetDirectoryName(GameFolders.Content)!, "src", "Client");
    static readonly string sModes = Path.Combine(sClient, "Modes");
    static readonly Dictionary<short, OpCode> sCodes =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    /// <summary>
    /// Code that needs something from a family of modes asks its <see cref="MatchFamily"/>. What two families need lies outside their folders. Exceptions are
    /// the list of all families, and the developers' sample scene, which shows the widgets of all families.
    /// </summary>
    [Fact]
    public void Classes_of_a_mode_family_are_used_only_within_that_family()
    {
        var families = TypesByFolder(sModes);
        Assert.Contains("Client.ShooterFamily", families.Select(type => type.Key));

        var offenders = from use in Uses()
                        where use.User != typeof(MatchFamilies) && use.User != typeof(WidgetSample)
                        let familiesOfUsed = families[NameOf(use.Used)]
                        where familiesOfUsed.Any() && !familiesOfUsed.Intersect(families[NameOf(use.User)]).Any()
                        select $"{use.User.Name} uses {use.Used.Name} of {familiesOfUsed.First()}";

        Assert.Equal([], offenders.Distinct());
    }

    /// <summary>
    /// Outside the mode families, only the files listed here may name single modes: mostly tables of names and images, and menus for choosing a mode. Other
    /// code asks the <see cref="MatchTraits"/> or the <see cref="MatchFamily"/> how the modes differ.
    /// </summary>
    [Fact]
    public void Code_outside_the_mode_families_names_single_modes_only_in_tables_and_menus()
    {
        string[] allowed =
        [
            "Analytics/Matches/AnalyticsNames.cs",
            "Game/ClassicLobby/",
            "Meta/Events/Screens/EventSeasonDetailScreen.cs",
            "Platform/LinkedRoom.cs",
            "Ui/Common/QZ_UtilityClass.cs",
            "Ui/MatchSettings/",
            "Ui/Modes/",
        ];
        var named = from file in Directory.EnumerateFiles(sClient, "*.cs", SearchOption.AllDirectories)
                    where !file.StartsWith(sModes + Path.DirectorySeparatorChar, StringComparison.Ordinal)
                    where ModeName().IsMatch(File.ReadAllText(file))
                    let path = Path.GetRelativePath(sClient, file).Replace('\\', '/')
                    let listed = Array.Find(allowed, known => path.StartsWith(known, StringComparison.Ordinal))
                    select listed ?? path;

        // This also fails if an entry of the list is no longer needed.
        Assert.Equal(allowed, named.Distinct().Order(StringComparer.Ordinal));
    }

    /// <summary>
    /// Tables of the rules are read through <see cref="MatchRules"/>, because the current room may use other numbers than the client's own files.
    /// </summary>
    [Fact]
    public void Only_MatchRules_reads_the_tables_of_the_rules()
    {
        var readers = from file in Directory.EnumerateFiles(sClient, "*.cs", SearchOption.AllDirectories)
                      where File.ReadAllText(file).Contains("\"rules/", StringComparison.Ordinal)
                      select Path.GetRelativePath(sClient, file).Replace('\\', '/');

        Assert.Equal(["Realtime/MatchRules.cs"], readers);
    }

    /// <param name="folder">A folder on which every subsystem builds.</param>
    /// <param name="below">The only other folders that it may use.</param>
    [Theory]
    [InlineData("Framework", "Topics")]
    [InlineData("Sdk", "Framework", "Topics", "Account")]
    public void Basic_folders_use_none_of_the_subsystems_that_build_on_them(string folder, params string[] below)
    {
        var folders = TypesByFolder(sClient);
        Assert.Contains(folders, foldersOfType => foldersOfType.Contains(folder));

        var offenders = from use in Uses()
                        where folders[NameOf(use.User)].Contains(folder)
                        let foldersOfUsed = folders[NameOf(use.Used)]
                        where foldersOfUsed.Any() && !foldersOfUsed.Intersect([folder, .. below]).Any()
                        select $"{use.User.Name} uses {use.Used.Name} of {foldersOfUsed.First()}";

        Assert.Equal([], offenders.Distinct());
    }

    /// <summary>A screen is opened by its typed Open method. The keys of its data are known only to the screen's own file.</summary>
    [Fact]
    public void The_data_of_a_screen_is_filled_only_in_the_screens_own_file()
    {
        var screens = typeof(PopUp).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(PopUp))).ToList();
        var files = (from file in Directory.EnumerateFiles(sClient, "*.cs", SearchOption.AllDirectories)
                     from type in TypesIn(file)
                     select (type, file)).ToLookup(pair => pair.type, pair => pair.file);
        var fillers = from type in typeof(PopUp).Assembly.GetTypes()
                      where Outermost(type) != typeof(PopUp)
                      from method in type.GetMembers(kAll).OfType<MethodBase>()
                      let named = MembersIn(method).ToList()
                      where named.Exists(FillsData)
                      select (User: Outermost(type), Opened: named.FindAll(member => member.DeclaringType == typeof(ScreenId)));
        Assert.Contains(fillers, filler => filler.User == typeof(QZ_DefaultAlertDialog));

        var offenders = from filler in fillers
                        where !FillsOwnScreen(filler.User, filler.Opened)
                        select $"{filler.User.Name} fills the data of {string.Join(" or ", filler.Opened.Select(id => id.Name).DefaultIfEmpty("some screen"))}";

        Assert.Equal([], offenders.Distinct());

        static bool FillsData(MemberInfo member) =>
            member.DeclaringType == typeof(PopUp.Data) && member.Name is nameof(PopUp.Data.Add) or "set_Item";

        // Whether the class `user` is declared in the file of each screen that it opens. If it names no screen, the file of any screen will do.
        bool FillsOwnScreen(Type user, List<MemberInfo> opened)
        {
            if (opened.Count == 0) return SharesFile(user, screens);
            return opened.TrueForAll(id => SharesFile(user, ClassesOf(id)));
        }

        // Whether one of the classes is declared in the same file as the class `user`.
        bool SharesFile(Type user, IEnumerable<Type> classes) => classes.Any(type => files[NameOf(type)].Intersect(files[NameOf(user)]).Any());

        // The component in the screen's template, and the classes from which it derives.
        IEnumerable<Type> ClassesOf(MemberInfo field)
        {
            var id = (PopUp.Id)((FieldInfo)field).GetValue(null)!;
            var template = XDocument.Load(Path.Combine(GameFolders.Content, "screens", $"{id.defaultPrefabName ?? id.name}.xml"));
            var parts = template.Root!.Elements().Select(part => part.Name.LocalName).ToHashSet();
            var screen = screens.Single(type => parts.Contains(type.Name));
            return screens.Where(type => type.IsAssignableFrom(screen));
        }
    }

    /// <summary>The subfolders of <paramref name="parent"/> in which each type is declared.</summary>
    static ILookup<string, string> TypesByFolder(string parent) =>
        (from folder in Directory.GetDirectories(parent)
         from file in Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories)
         from type in TypesIn(file)
         select (type, folder: Path.GetFileName(folder))).ToLookup(pair => pair.type, pair => pair.folder);

    static IEnumerable<(Type User, Type Used)> Uses() =>
        from type in typeof(GameManager).Assembly.GetTypes()
        from used in UsedBy(type).Select(Outermost).Distinct()
        select (Outermost(type), used);

    static IEnumerable<string> TypesIn(string file)
    {
        string text = File.ReadAllText(file);
        string declaredIn = Namespace().Match(text).Groups[1].Value;
        return Declaration().Matches(text).Select(type => $"{declaredIn}.{type.Groups[1].Value}");
    }

    static string NameOf(Type type) => type.FullName!.Split('`')[0];

    static Type Outermost(Type type) => type.DeclaringType is { } outer ? Outermost(outer) : type;

    static IEnumerable<Type> UsedBy(Type type)
    {
        var members = type.GetMembers(kAll);
        var found = new List<Type?> { type.BaseType };
        found.AddRange(type.GetInterfaces());
        foreach (var field in members.OfType<FieldInfo>()) found.Add(field.FieldType);
        foreach (var method in members.OfType<MethodBase>())
        {
            found.AddRange(method.GetParameters().Select(parameter => parameter.ParameterType));
            if (method is MethodInfo { ReturnType: var answer }) found.Add(answer);
            found.AddRange(method.GetMethodBody()?.LocalVariables.Select(local => local.LocalType) ?? []);
            found.AddRange(MembersIn(method).Select(member => member as Type ?? member.DeclaringType));
        }
        return found.OfType<Type>().SelectMany(Parts);
    }

    /// <summary>The types of which an array, a reference or a generic type is made.</summary>
    static IEnumerable<Type> Parts(Type type)
    {
        if (type.HasElementType) return Parts(type.GetElementType()!);
        if (type.IsGenericParameter) return [];
        if (type.IsConstructedGenericType) return type.GetGenericArguments().SelectMany(Parts).Append(type.GetGenericTypeDefinition());
        return [type];
    }

    /// <summary>All members and types that the method's instructions refer to.</summary>
    static IEnumerable<MemberInfo> MembersIn(MethodBase method)
    {
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        var ofType = method.DeclaringType is { IsGenericType: true } owner ? owner.GetGenericArguments() : null;
        var ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : null;
        var at = 0;
        while (at < code.Length)
        {
            short number = code[at];
            // If the first byte is FE, the number of the instruction has a second byte.
            if (number == 0xFE) number = (short)(0xFE00 | code[at + 1]);
            var instruction = sCodes[number];
            at += instruction.Size;
            bool namesMember =
                instruction.OperandType is OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineTok or OperandType.InlineType;
            var named = namesMember ? method.Module.ResolveMember(BitConverter.ToInt32(code, at), ofType, ofMethod) : null;
            if (named is not null) yield return named;
            if (named is MethodInfo { IsGenericMethod: true } genericMethod)
            {
                foreach (var argument in genericMethod.GetGenericArguments()) yield return argument;
            }
            int operandSize = instruction.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
                _ => 4,
            };
            at += operandSize;
        }
    }

    [GeneratedRegex(@"^(?:(?:public|internal|sealed|abstract|static|readonly|partial) )*" +
        @"(?:class|struct|interface|enum|delegate \w+|record(?: struct| class)?) (\w+)",
        RegexOptions.Multiline)]
    private static partial Regex Declaration();

    /// <summary>Matches a value of <see cref="Protocol.Rooms.GameMode"/> other than NONE, or a property that asks for one mode.</summary>
    [GeneratedRegex(@"\bGameMode\.(?!NONE\b)[A-Z]|\.Is(?:MurderMystery|HideAndSeek|JailBreak|SquidRoyale|SquidIsland|BRGameMode|TDMGameMode)\b")]
    private static partial Regex ModeName();

    [GeneratedRegex(@"^namespace ([\w.]+);", RegexOptions.Multiline)]
    private static partial Regex Namespace();
}
