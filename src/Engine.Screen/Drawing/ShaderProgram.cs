using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Text;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>A shader program built from the files in Shaders/. Preprocessor symbols ("switches") turn parts of them on.</summary>
sealed unsafe class ShaderProgram
{
    static readonly Dictionary<(string, string, string, string), ShaderProgram> made = [];

    /// <summary>Programs being compiled in the background. If one isn't started yet, the caller compiles it.</summary>
    static readonly ConcurrentDictionary<(string, string, string, string), Begun> ahead = [];

    sealed class Begun((string, string, string, string) source)
    {
        public readonly Lazy<ShaderProgram> Program = new(() => new ShaderProgram(source));

        /// <summary>Task that ends when the program is compiled and can be used in the OpenGL contexts of all threads.</summary>
        public Task Making = Task.CompletedTask;
    }

    static readonly string[] samplers =
    [
        "uPicture",
        "uRelief",
        "uShadow",
        "uGround",
        "uGroundLight",
        "uNoise",
        "uParts",
        "uCube",
        "uDirtPicture",
        "uHeights",
        "uLayerPictures",
        "uLayerReliefs",
        "uWeights",
        "uBase",
        "uDepth",
        "uGlow",
        "uBefore",
        "uSamples",
        "uMap",
        "uLampShadow",
    ];

    /// <summary>
    /// An unused shader is freed after this many memory clean-ups. There are four from one level to the next, so it wasn't
    /// needed in the whole last level.
    /// </summary>
    const int Forgotten = 5;

    static int releases;

    readonly (string Vertex, string Fragment, string Switches, string More) source;
    readonly Dictionary<string, int> places = [];
    uint program;
    bool broken;
    int usedAt = releases;

    /// <summary>Whether the program has drawn anything yet: drivers finish compiling it at its first draw.</summary>
    bool wasUsed;

    /// <summary>Whether the shader is compiled and can draw at once. Asking keeps it in memory, as it may be needed any moment.</summary>
    public bool IsWarm
    {
        get
        {
            usedAt = releases;
            return wasUsed;
        }
    }

    static ShaderProgram()
    {
        Gpu.Ended += made.Clear;
        Gpu.Ended += ahead.Clear;
        Memory.Freeing += ReleaseUnused;
    }

    ShaderProgram((string, string, string, string) source)
    {
        this.source = source;
        Compile();
    }

    /// <summary>
    /// Frees shaders that weren't used for a while, as a software renderer takes about two megabytes for each. If one is
    /// needed again, it comes from the driver's cache. A graphics card keeps them: there the game would halt for each.
    /// </summary>
    static void ReleaseUnused()
    {
        releases++;
        if (!Gpu.IsSoftware)
            return;
        foreach (ShaderProgram old in made.Values)
            if (old.program != 0 && releases - old.usedAt >= Forgotten)
                old.Release();
    }

    void Release()
    {
        Gpu.Gl.DeleteProgram(program);
        program = 0;
        places.Clear();
        wasUsed = false;
    }

    /// <summary>Returns a shader program, which is compiled when it is first asked for.</summary>
    /// <param name="vertex">The name of the vertex shader's file, without ".vert".</param>
    /// <param name="fragment">The name of the fragment shader's file, without ".frag".</param>
    /// <param name="switches">Preprocessor symbols to define, separated by spaces.</param>
    /// <param name="more">Further preprocessor symbols.</param>
    public static ShaderProgram Get(
        string vertex,
        string fragment,
        string switches = "",
        string more = ""
    )
    {
        (string, string, string, string) key = (vertex, fragment, switches, more);
        if (!made.TryGetValue(key, out ShaderProgram? program))
        {
            made[key] = program = ahead.TryRemove(key, out Begun? begun)
                ? begun.Program.Value
                : new ShaderProgram(key);
        }
        else if (program.program == 0)
            program.Compile();
        return program;
    }

    /// <summary>Compiles shaders in the background while something else is loading, each named as in <see cref="UsedNow"/>.</summary>
    public static void MakeAhead(IEnumerable<string> names)
    {
        foreach (string name in names)
        {
            if (name.Split('|') is not [var vertex, var fragment, var switches, var more])
                continue;
            (string, string, string, string) key = (vertex, fragment, switches, more);
            if (!made.ContainsKey(key))
                MakeAhead(key);
        }
    }

    static void MakeAhead((string, string, string, string) key)
    {
        Begun begun = new(key);
        if (ahead.TryAdd(key, begun))
            begun.Making = Forerunner.Make(() => _ = begun.Program.Value);
    }

    /// <summary>Whether shaders are still being compiled on another thread.</summary>
    public static bool AreBeingMade => ahead.Values.Any(static begun => !begun.Making.IsCompleted);

    /// <summary>
    /// Whether the shader is compiled. If not, a background thread begins to compile it. Only call this if the driver
    /// supports such a thread.
    /// </summary>
    public static bool IsMade(string vertex, string fragment, string switches, string more)
    {
        (string, string, string, string) key = (vertex, fragment, switches, more);
        if (made.ContainsKey(key))
            return true;
        if (!ahead.ContainsKey(key))
            MakeAhead(key);
        return ahead[key].Making.IsCompleted;
    }

    /// <summary>
    /// Returns the shader with lamp light, or the one without. Lamps are switched on in mid-drive and need twenty shaders at
    /// once, so these are compiled in the background as soon as the others are used. Until then objects are drawn without
    /// lamp light.
    /// </summary>
    public static ShaderProgram Get(string vertex, string fragment, string switches, bool lamps)
    {
        string without = Renderer.Switches(false);
        string with = Renderer.Switches(true);
        if (
            Forerunner.Stays
            && !IsMade(vertex, fragment, switches, with)
            && Renderer.NewThingsCanWait
            && Find(vertex, fragment, switches, without) is not null
        )
            lamps = false;
        return Get(vertex, fragment, switches, lamps ? with : without);
    }

    public bool HasLamps => source.More.EndsWith("LAMPS");

    void Compile()
    {
        if (broken || !Rehearsal.HasTime())
            return;
        (string vertex, string fragment, string switches, string more) = source;
        Log.Detail($"Compiling shader {vertex} {fragment} {switches} {more}");
        usedAt = releases;
        try
        {
            Build(vertex, fragment, switches + " " + more);
        }
        catch (InvalidOperationException e)
        {
            // A shader that fails to compile isn't fatal: the game goes on without the objects that use it.
            Log.Error(e.Message);
            broken = true;
        }
    }

    /// <summary>The program if it is compiled, else null.</summary>
    public static ShaderProgram? Find(
        string vertex,
        string fragment,
        string switches,
        string more = ""
    ) =>
        made.TryGetValue((vertex, fragment, switches, more), out ShaderProgram? known)
        && known.program != 0
            ? known
            : null;

    /// <summary>
    /// Names of the shaders used since the last scene was left: two files and two groups of switches each, separated by bars.
    /// </summary>
    public static IEnumerable<string> UsedNow =>
        made
            .Values.Where(static p => p.program != 0 && p.usedAt >= releases - 1)
            .Select(static p => p.Name);

    /// <summary>
    /// Names of the shaders that were compiled in the background and haven't been used yet, written as in <see
    /// cref="UsedNow"/>.
    /// </summary>
    public static IEnumerable<string> MadeAhead =>
        ahead.Keys.Select(static key => $"{key.Item1}|{key.Item2}|{key.Item3}|{key.Item4}");

    string Name => $"{source.Vertex}|{source.Fragment}|{source.Switches}|{source.More}";

    void Build(string vertex, string fragment, string switches)
    {
        GL gl = Gpu.Gl;
        program = gl.CreateProgram();
        uint v = Compile(ShaderType.VertexShader, $"{vertex}.vert", switches);
        uint f = Compile(ShaderType.FragmentShader, $"{fragment}.frag", switches);
        gl.AttachShader(program, v);
        gl.AttachShader(program, f);
        gl.LinkProgram(program);
        if (gl.GetProgram(program, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException(
                $"The shaders {vertex}.vert and {fragment}.frag ({switches}) don't fit together: {gl.GetProgramInfoLog(program)}"
            );
        // Shaders are detached after linking: an attached one stays in memory with all of its source.
        gl.DetachShader(program, v);
        gl.DetachShader(program, f);
        gl.DeleteShader(v);
        gl.DeleteShader(f);
        gl.UseProgram(program);
        FindPlaces(gl);
        for (int i = 0; i < samplers.Length; i++)
            if (places.TryGetValue(samplers[i], out int place))
                gl.Uniform1(place, i);
        uint block = gl.GetUniformBlockIndex(program, "Frame");
        if (block != uint.MaxValue)
            gl.UniformBlockBinding(program, block, 0);
    }

    /// <summary>Finds the locations of all uniforms at once, as each query makes the driver finish its present work.</summary>
    void FindPlaces(GL gl)
    {
        gl.GetProgram(program, ProgramPropertyARB.ActiveUniforms, out int count);
        for (uint i = 0; i < count; i++)
        {
            string name = gl.GetActiveUniform(program, i, out _, out _);
            int place = gl.GetUniformLocation(program, name);
            if (place >= 0)
                places[name.EndsWith("[0]") ? name[..^3] : name] = place;
        }
    }

    /// <summary>The texture unit that a sampler with this name reads; the same in every program.</summary>
    public static int Unit(string sampler) => Array.IndexOf(samplers, sampler);

    static uint Compile(ShaderType type, string file, string switches)
    {
        GL gl = Gpu.Gl;
        StringBuilder text = new("#version 330 core\n");
        foreach (string name in switches.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            text.Append("#define ").Append(name.Replace('=', ' ')).Append('\n');
        if (type == ShaderType.VertexShader)
            text.Append("#define CORNERS\n");
        if (Gpu.IsSoftware)
            text.Append("#define SOFTWARE\n");
        Include(file, text);
        uint shader = gl.CreateShader(type);
        gl.ShaderSource(shader, text.ToString());
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException(
                $"The shader {file} ({switches}) does not compile: {gl.GetShaderInfoLog(shader)}"
            );
        return shader;
    }

    static void Include(string file, StringBuilder text)
    {
        using Stream stream =
            Assembly.GetExecutingAssembly().GetManifestResourceStream("Shaders/" + file)
            ?? throw new FileNotFoundException($"There is no shader {file}");
        using StreamReader reader = new(stream);
        int number = 0;
        while (reader.ReadLine() is { } line)
        {
            number++;
            if (line.StartsWith("#include "))
            {
                Include(line[9..].Trim(), text);
                text.Append("#line ").Append(number + 1).Append('\n');
            }
            else
                text.Append(line).Append('\n');
        }
    }

    /// <summary>Checksum of the files in Shaders/, to notice that they have changed.</summary>
    public static ulong SumOfSources()
    {
        Assembly here = Assembly.GetExecutingAssembly();
        ulong sum = 14695981039346656037;
        foreach (string name in here.GetManifestResourceNames())
        {
            if (!name.StartsWith("Shaders/"))
                continue;
            UnmanagedMemoryStream file = (UnmanagedMemoryStream)
                here.GetManifestResourceStream(name)!;
            foreach (byte b in new ReadOnlySpan<byte>(file.PositionPointer, (int)file.Length))
                sum = (sum ^ b) * 1099511628211;
        }
        return sum;
    }

    /// <summary>Selects the shader for the next draw call. Returns false if it did not compile.</summary>
    public bool Use()
    {
        if (program == 0)
            Compile();
        bool works = !broken && program != 0;
        usedAt = releases;
        if (!wasUsed)
            Renderer.HasMade();
        wasUsed = works || broken;
        Gpu.Gl.UseProgram(works ? program : 0);
        return works;
    }

    /// <summary>Location of a uniform. Those that the shader doesn't use get -1, which drivers ignore.</summary>
    int Place(string name) => places.GetValueOrDefault(name, -1);

    public void Set(string name, float value) => Gpu.Gl.Uniform1(Place(name), value);

    public void Set(string name, int value) => Gpu.Gl.Uniform1(Place(name), value);

    public void Set(string name, Vector2 v) => Gpu.Gl.Uniform2(Place(name), v.X, v.Y);

    public void Set(string name, Vector3 v) => Gpu.Gl.Uniform3(Place(name), v.X, v.Y, v.Z);

    public void Set(string name, Vector4 v) => Gpu.Gl.Uniform4(Place(name), v.X, v.Y, v.Z, v.W);

    public void Set(string name, in Matrix4x4 m)
    {
        fixed (Matrix4x4* p = &m)
            Gpu.Gl.UniformMatrix4(Place(name), 1, false, (float*)p);
    }

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* p = values)
            Gpu.Gl.Uniform4(Place(name), (uint)values.Length, (float*)p);
    }
}
