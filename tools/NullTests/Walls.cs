/*
 * Reads each additional file named walls.txt as a plan of rooms, which are folders beside that
 * file, and reports code whose names reach a room its own room may not know. One House is built
 * per plan at the start of a compilation, so its state begins afresh with each compilation. Its
 * constructor parses the plan, then Check runs for the identifiers and generic names, possibly on
 * several threads, and notes which exceptions it leaned on. ReportIdle runs last and reports the
 * exceptions left unused.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Vostrane.NullTests;

/// <summary>
/// Keeps the arrows between a project's folders as its walls.txt draws them: a class that names one of a room it may not know
/// is an error, and so is an exception that nothing needs any more.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class Walls : DiagnosticAnalyzer
{
    const string Plan = "walls.txt";

    static readonly DiagnosticDescriptor rule = new(
        "VOS002",
        "A wall between folders",
        "{0} in {1} may not know {2} in {3}: let {2} listen or ask, or see walls.txt",
        "Design",
        DiagnosticSeverity.Error,
        true
    );

    static readonly DiagnosticDescriptor idle = new(
        "VOS003",
        "An exception that nothing needs",
        "Nothing needs '{0}' any more: take it out, so that nobody leans on it again",
        "Design",
        DiagnosticSeverity.Error,
        true,
        customTags: WellKnownDiagnosticTags.CompilationEnd
    );

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule, idle];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        // Generated code is not checked, so an exception that only such code would need counts as
        // idle.
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            foreach (AdditionalText file in start.Options.AdditionalFiles)
                if (Path.GetFileName(file.Path) == Plan && file.GetText() is { } text)
                {
                    House house = new(file.Path, text);
                    start.RegisterSyntaxNodeAction(
                        house.Check,
                        SyntaxKind.IdentifierName,
                        SyntaxKind.GenericName
                    );
                    start.RegisterCompilationEndAction(house.ReportIdle);
                }
        });
    }

    /// <summary>The plan: which rooms each room knows, and which single classes go through a wall.</summary>
    sealed class House
    {
        readonly string file;
        readonly string folder;
        /// <summary>
        /// Filled by the constructor and only read afterwards, as is exceptions, so parallel calls
        /// of Check share them without a lock. What Check writes goes into the concurrent
        /// dictionaries below.
        /// </summary>
        readonly Dictionary<string, HashSet<string>> known = [];
        readonly Dictionary<
            (string From, string To),
            (TextSpan Span, LinePosition At, string Text)
        > exceptions = [];
        readonly ConcurrentDictionary<(string, string), bool> needed = [];
        /// <summary>
        /// Caches the room of each outermost type; null means that it lies in no room, as for types
        /// from referenced assemblies.
        /// </summary>
        readonly ConcurrentDictionary<INamedTypeSymbol, string?> rooms = new(
            SymbolEqualityComparer.Default
        );

        public House(string file, SourceText plan)
        {
            this.file = file;
            // The closing slash keeps a sibling such as "/app2/" from matching "/app", and lets
            // RoomOf cut the room name off right behind it.
            folder = Path.GetDirectoryName(file)!.Replace('\\', '/') + "/";
            foreach (TextLine line in plan.Lines)
            {
                string text = line.ToString();
                // Skips empty lines, lines that start with '#', and those with no colon or nothing
                // before it. Nothing is trimmed, so a leading space becomes part of the name.
                if (
                    text.Length == 0
                    || text[0] == '#'
                    || text.IndexOf(':') is not (> 0 and int colon)
                )
                    continue;
                // "UI: Core Data" lets UI know Core and Data; "Menu -> Store: reason" is an
                // exception from Menu to Store, and the text after its colon is not kept. When a
                // key comes twice, the later line wins.
                string[] ends = text[..colon].Split([" -> "], StringSplitOptions.None);
                if (ends.Length == 1)
                    known[ends[0]] =
                    [
                        .. text[(colon + 1)..].Split([' '], StringSplitOptions.RemoveEmptyEntries),
                    ];
                else
                    exceptions[(ends[0], ends[1])] = (
                        line.Span,
                        new LinePosition(line.LineNumber, 0),
                        text[..colon]
                    );
            }
        }

        /// <summary>The folder that a file lies in, as the plan knows it; null for what lies in none.</summary>
        string? RoomOf(string path)
        {
            path = path.Replace('\\', '/');
            if (!path.StartsWith(folder, StringComparison.Ordinal))
                return null;
            // Goes from the deepest folder upwards, so the innermost known room wins: for
            // "UI/Menu/Item.cs" it tries "UI/Menu", then "UI". A file directly beside the plan
            // never enters the loop.
            for (
                int end = path.LastIndexOf('/');
                end > folder.Length;
                end = path.LastIndexOf('/', end - 1)
            )
                if (path[folder.Length..end] is var room && known.ContainsKey(room))
                    return room;
            return null;
        }

        /// <summary>
        /// Climbs to the outermost type and drops type arguments, so that List&lt;int&gt; and
        /// List&lt;string&gt; would share one cache entry.
        /// </summary>
        static INamedTypeSymbol Outer(INamedTypeSymbol type) =>
            type.ContainingType is { } outer ? Outer(outer) : type.OriginalDefinition;

        public void Check(SyntaxNodeAnalysisContext context)
        {
            // A member counts as its containing type, so calling a method of a class is knowing
            // that class. Names that do not resolve, and namespaces, drop out here.
            if (
                RoomOf(context.Node.SyntaxTree.FilePath) is not { } from
                || context
                    .SemanticModel.GetSymbolInfo(context.Node, context.CancellationToken)
                    .Symbol
                    is not { } named
                || (named as INamedTypeSymbol ?? named.ContainingType) is not { } type
                // Of "Outer.Inner" only the last name counts.
                || named is INamedTypeSymbol
                    && (
                        context.Node.Parent
                            is MemberAccessExpressionSyntax { Expression: var owner }
                            && owner == context.Node
                        || context.Node.Parent is QualifiedNameSyntax { Left: var left }
                            && left == context.Node
                    )
            )
                return;
            // Must be taken before type is replaced by its outermost type. It holds just one level
            // of nesting: for C inside B inside A it is "B.C", while type becomes A.
            string full = type.ContainingType is { } holder ? holder.Name + "." + type.Name : "";
            type = Outer(type);
            // A partial type belongs to the room of its first declaration.
            string? to = rooms.GetOrAdd(
                type,
                t =>
                    t.DeclaringSyntaxReferences is [var first, ..]
                        ? RoomOf(first.SyntaxTree.FilePath)
                        : null
            );
            // The lookup cannot miss, because RoomOf returns only keys of known.
            if (to is null || to == from || known[from].Contains(to))
                return;
            // Ancestors run from the inside out, so the last one is the outermost declaration;
            // exceptions and messages therefore name that and not a nested class.
            BaseTypeDeclarationSyntax? user = context
                .Node.Ancestors()
                .OfType<BaseTypeDeclarationSyntax>()
                .LastOrDefault();
            // A using only shortens names; whoever writes them is asked.
            if (user is null)
                return;
            string name = user.Identifier.Text;
            // Tried in this order, and only the first match is marked as needed. If both "Menu ->
            // Store" and "Menu -> *" would cover a use, the second stays idle unless another use
            // needs it.
            foreach (
                (string, string) pair in ((string, string)[])
                    [(name, type.Name), (name, to), (from, full), (from, type.Name), (name, "*")]
            )
                if (exceptions.ContainsKey(pair))
                {
                    needed[pair] = true;
                    return;
                }
            context.ReportDiagnostic(
                Diagnostic.Create(rule, context.Node.GetLocation(), name, from, type.Name, to)
            );
        }

        public void ReportIdle(CompilationAnalysisContext context)
        {
            // Compilation end actions run after the syntax node actions are done, so needed is
            // complete by now.
            foreach (
                KeyValuePair<
                    (string, string),
                    (TextSpan Span, LinePosition At, string Text)
                > e in exceptions
            )
                if (!needed.ContainsKey(e.Key))
                    context.ReportDiagnostic(
                        Diagnostic.Create(
                            idle,
                            Location.Create(
                                file,
                                e.Value.Span,
                                new LinePositionSpan(e.Value.At, e.Value.At)
                            ),
                            e.Value.Text
                        )
                    );
        }
    }
}
